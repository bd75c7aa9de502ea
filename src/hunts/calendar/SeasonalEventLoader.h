#pragma once

#include "engine/scene/Component.h"
#include "hunts/rules/CalendarWindow.h"

namespace game {

// Keeps what belongs to a season in the scene during that season, and nothing of it in memory at other times.
class SeasonalEventLoader final : public engine::Component {
public:
    struct SeasonalEvent {
        std::string resourcePath;   // the path of the season's template
        CalendarWindow window;      // the last day counts as a whole
        bool shouldSpawnEvent = true;
        engine::Ref<engine::SceneObject> loadedInstance{};
    };
    std::vector<SeasonalEvent> events;
    double refreshPeriodSeconds = 60;   // seconds of real time

    void RefreshEvents(engine::TimePoint now);

    void OnCreate() override;
    void OnFrame() override;

private:
    static engine::Routine UnloadUnusedAssetsAfterDestroy();

    double refreshTimer = 0;
    engine::RoutineHandle unloadUnusedAssetsRoutine;
};

// A season's own object. What it has added to views and to the HUD is removed together with it.
class SeasonalContent : public engine::Component {
public:
    engine::SceneObject& AddEventObject(engine::SceneObject& object);
    void SetEventObjectsActive(bool isActive) const;

    void OnDestroy() override;

private:
    std::vector<engine::Ref<engine::SceneObject>> eventObjects;
};

}   // namespace game
