#pragma once

#include "simulations/SideController.h"

namespace game {

struct MissionGroup;

// The controller of the Beyond. Beside the tree it has the solar garden and the constellations, and it starts the
// moments of the story.
class LteBeyond final : public SideController {
public:
    LteBeyond() : SideController(SimulationOrigin::Beyond) {}

    static std::span<const DashboardUI::Tab> Tabs();

    static void ResetProgress();   // saves, and loads the Beyond's scene anew

    bool MayToggleDashboard() const override;

    void OnCreate() override;
    void OnStart() override;
    void OnFixedStep() override;
    void OnDestroy() override;

    // --- For tests and tools

    static void IntroDialogPart1();

private:
    void ShowStartView() override;
    bool WantView(GameViewID id) override;
    void HandleTapKeys() override;

    engine::Routine GoOutToTheStars();
    void RevealPrize(const MissionGroup& group);
    engine::Routine ShowRankUp(engine::Ref<ItemInfo> bar);
    engine::Routine DialogTutorialConstellation();

    engine::RoutineHandle constellationTutorial;
};

}   // namespace game
