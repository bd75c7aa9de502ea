#pragma once

#include "missions/rules/TreeType.h"
#include "ui/hud/AbstractDashboard.h"

namespace game {

class ChapterSection;
class SectionTabs;

// The dashboard's page of missions: for each track the chapter that is played, with all its missions.
class PrimaryMissionTab final : public DashboardPanel {
public:
    // Opens the dashboard on this page, at the section of a track.
    static void OpenAt(MissionsV2::TreeType track);
    void ScrollToTrack(MissionsV2::TreeType track);

    void Build();   // the template calls it once
    int GetCount() override;
    bool CountsPrizes() const override { return true; }
    void Refresh() override { isStale = true; }
    void OnEnable() override;
    void OnFrame() override;

private:
    void CountAnew();
    void Redraw();
    engine::Routine ShowFirstClaim();

    engine::Ref<SectionTabs> tabs;
    std::array<engine::Ref<ChapterSection>, 3> sections;
    engine::Ref<engine::SceneObject> claimAllButton, allPreBreachMissionsComplete, allMissionsComplete;
    std::array<int, 3> counts{};
    engine::RoutineHandle opening;
    int claimable = 0;
    bool isStale = true, isCountStale = true;
};

}   // namespace game
