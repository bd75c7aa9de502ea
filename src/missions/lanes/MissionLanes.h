#pragma once

#include "missions/lanes/MissionUI.h"

namespace game {

class Hud;

// One bar on the HUD, with a lane for each track that has something to do. On a wide screen it lies in the
// lower right corner, or above the buttons if they leave no room there; on a tall one below the banks.
class MissionLanes final : public engine::Component {
public:
    static MissionLanes& AddTo(Hud& hud);

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    static int CurrentNumberOfMissionsActive();

private:
    struct Lane {
        MissionsV2::TreeType track;
        engine::Ref<engine::SceneObject> object;
        engine::Ref<MissionUI> view;
        engine::Ref<ChapterCompleteButton> chapterComplete;
    };
    // All that decides where the bar lies.
    using Room = std::tuple<float, float, float, engine::Vector2>;

    void Refresh();
    bool RefreshLane(const Lane& lane);
    void Arrange();

    inline static engine::Ref<MissionLanes> instance;
    engine::Ref<Hud> hud;
    engine::Ref<engine::CanvasRect> bar;
    std::vector<Lane> lanes;
    int shownLanes = 0;
    bool isStale = true;
    Room arrangedFor;
    QuietStart quiet;
};

}   // namespace game
