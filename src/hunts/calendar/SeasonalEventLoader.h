#pragma once

#include "engine/scene/Component.h"
#include "hunts/rules/CalendarWindow.h"

namespace game {

// Keeps what belongs to a season in the scene during that season, and nothing of it in memory at other times.
class SeasonalEventLoader final : public engine::Component {
public:
    struct SeasonalEvent {
        std::string resourcePath;   // of its template
        CalendarWindow window;      // with the whole of its last day
        bool shouldSpawnEvent = true;
        engine::Ref<engine::SceneObject> loadedInstance{};
    };
    std::vector<SeasonalEvent> events;
    double refreshPeriodSeconds = 60;   // of real time

    void RefreshEvents(engine::TimePoint now);

    void OnCreate() override;
    void OnFrame() override;

private:
    static engine::Routine UnloadUnusedAssetsAfterDestroy();

    double refreshTimer = 0;
    engine::RoutineHandle unloadUnusedAssetsRoutine;
};

// What a season has put into views and onto the HUD goes when the season's own object does.
class SeasonalContent : public engine::Component {
public:
    engine::SceneObject& AddEventObject(engine::SceneObject& object);
    void SetEventObjectsActive(bool isActive) const;

    void OnDestroy() override;

private:
    std::vector<engine::Ref<engine::SceneObject>> eventObjects;
};

}   // namespace game
