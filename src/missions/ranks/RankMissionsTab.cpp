// The tab of missions in an event and in the Beyond.

#include "achievements/tab/UIGridItem.h"
#include "core/GameScene.h"
#include "engine/scene/Template.h"
#include "events/hub/ExplorationPanel.h"
#include "events/hud/EventHud.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "missions/ranks/MissionGroupUI.h"
#include "missions/rules/MissionController.h"
#include "text/LocalizedUiText.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

namespace {

// Shows the rank's title, and the groups that are still to be collected.
class LteStoreMissions final : public DashboardPanel {
public:
    // Groups past this number get no row, though GetCount still counts them.
    static constexpr size_t MaxMGUI = 55;
    Ref<Label> objectiveLabel;
    Ref<SceneObject> mgContainer;

    // Counts the prizes that can be claimed now: groups complete but not yet collected. Of 7
    // groups with 4 complete and 3 of those collected, it gives 1; without a controller it gives
    // 0.
    int GetCount() override {
        const MissionController* missions = MissionController::GetMissionController();
        auto waits = [](const MissionGroup& group) { return group.IsComplete() && !group.IsCollected(); };
        return missions ? int(std::ranges::count_if(missions->missionGroups, waits)) : 0;
    }
    bool CountsPrizes() const override { return true; }

    // Claims and rank resets redraw the tab at once; the timer picks up what has no event here,
    // such as progress inside a group.
    void OnCreate() override {
        MissionGroup::OnClaimed.Connect(this, [this](const MissionGroup&, bool) { UpdateContents(); });
        MissionController::OnRankReset.Connect(this, [this] { UpdateContents(); });
        RefreshEvery(object(), 0.25_s, [this] { UpdateContents(); });
    }

private:
    // An event shows its title alone. Elsewhere a second, smaller line counts the collected
    // groups: 3 of 5 is grey, 5 of 5 turns green.
    static std::string Heading(MissionController& missions) {
        const Rank& rank = missions.currentRank();
        const std::string& title = LocalizedUiText::Get(rank.title);
        if (GameScene::IsEventScene()) return LocalizedUiText::Format("lte_explore_title", title);
        int all = missions.RequiredMissionGroups();
        return fmt::format("{}\n<size=70%><color=#{}>{}", title, rank.collected == all ? "66CC77" : "AAAAAA",
                           LocalizedUiText::Format("s_req_complete", rank.collected, all));
    }

    void UpdateContents() {
        MissionController* missions = MissionController::GetMissionController();
        if (!missions) return;
        objectiveLabel->SetText(Heading(*missions));
        std::vector<MissionGroup>& groups = missions->missionGroups;
        // Rows are added but not removed. After a rank of 12 groups, one of 7 reuses the first
        // seven rows, and the loop below hides the other five.
        while (mgUIList.size() < std::min(groups.size(), MaxMGUI))
            mgUIList.push_back(MissionGroupUI::AddTo(*mgContainer, fmt::format("group {}", mgUIList.size() + 1)));
        for (size_t i = 0; i < mgUIList.size(); ++i) {
            // Row i stands for group i, so a collected group hides its own row and the others keep
            // theirs. The bounds test must come first, because there can be more rows than groups.
            if (i < groups.size() && !groups[i].IsCollected()) mgUIList[i]->Refresh(groups[i]);
            else mgUIList[i]->Hide();
        }
    }

    std::vector<Ref<MissionGroupUI>> mgUIList;
};

void AddBadges(SceneObject& column, const LTEData& event) {
    SceneObject& grid = AddRect(column, "badges").object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize({64, 64});
    layout.SetSpacing(8);
    layout.SetAlignment(TOP);
    for (const LTEData::Badge& badge : event.badges) {
        UIGridItem& tile = UIGridItem::Add(grid, ItemInfo::FindItem(badge.itemId));
        tile.object().Add<Button>();   // controllers step from control to control
        RefreshEvery(tile.object(), 0.25_s, [&tile] { tile.RenderView(); });
    }
}

// Builds the column from top to bottom. The label and the group container must both be set before
// UpdateContents runs with a controller, since it uses them unchecked. Badges, the enhancement
// card and the credits button need a running event; without one, the title and groups remain.
SceneObject& MakeGoals(SceneObject& parent) {
    SceneObject& panel = AddRect(parent, "goals").object();
    panel.Add<LteStoreMissions>([&](LteStoreMissions& tab) {
        const LTEData* event = EventRun::Playing();
        SceneObject& column = AddSectionTabs(panel).AddSection("goals", "dashboard_missions");
        tab.objectiveLabel = Look::AddTitle(column, "");
        if (event) AddBadges(column, *event);
        // The card appears from challenge level 2 on.
        if (event && EventRun::ChallengeLevel() > 1) AddEnhancementStatusCard(column);
        tab.mgContainer = Look::AddColumn(column, "groups", 8);
        if (event) Look::AddPushInButton(column, "w_credits", Look::DISMISS, ShowCreditsEvents);
    });
    return panel;
}

const RegisterTemplate goals("ui/dashboard/EventGoals", MakeGoals);

}   // namespace

}   // namespace game
