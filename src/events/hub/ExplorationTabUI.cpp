// The tab of the explorations, in the dashboards of all simulations.

#include "core/GameScene.h"
#include "engine/scene/Template.h"
#include "events/badges/BadgeWidgets.h"
#include "events/hub/ExplorationBanner.h"
#include "events/rules/ContentPromoAsset.h"
#include "events/rules/EventSchedule.h"
#include "simulations/rules/Worlds.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

namespace {

// The live event, coming events, and promotions. Banners are made when the tab is shown, and anew when the schedule
// changes meanwhile.
class ExplorationTabUI final : public DashboardPanel {
public:
    // Must be set before the first Build, which reads it at once. MakeExplorations does so in the
    // function it passes to Add.
    Ref<SceneObject> groups;

    bool IsTabShown() const override { return GameScene::IsEventScene() || IsWorldOpen(SimulationOrigin::Event); }
    // Only marks the banners as old. The next fixed step rebuilds them, so several changes within
    // one step cost a single Build.
    void EventStatusChanged() { isStale = true; }

    void OnCreate() override {
        LteServer::OnEventStatusChanged.Connect(this, [this] { EventStatusChanged(); });
    }
    // Builds whether or not anything is stale, so changes that came while the tab was hidden are
    // picked up here.
    void OnEnable() override { Build(); }
    void OnFixedStep() override {
        if (isStale) Build();
    }

private:
    void Build() {
        BuildScope building;
        isStale = false;
        // Switched off as well as destroyed, so the old cards are out of sight before the new ones
        // are added.
        for (const auto& child : groups->Children()) child->SetActive(false), child->Destroy();
        // If several events run at the same time, only the current one can be entered.
        const LTEData* event = LteServer::activeEventDatas().empty() ? nullptr : LteServer::loadedData();
        // Without an active event, or without data for the current one, `event` is null and the
        // live card is left out.
        if (event) ExplorationBanner::InitializeContainer(*groups, *LteServer::lte(), *event, false);

        std::vector<LteServerData> upcoming = LteServer::upcomingEventDatas();
        // Entries without data are dropped before the heading is decided on. This keeps the
        // heading from standing over an empty list, and lets the loop below dereference FindData.
        std::erase_if(upcoming, [](const LteServerData& entry) { return !LteServer::FindData(entry.id); });
        // The earliest start comes first, and entries that start together keep the order of the
        // schedule.
        std::ranges::stable_sort(upcoming, {}, &LteServerData::startDateTime);
        if (!upcoming.empty()) Look::AddNote(*groups, "lte_upcoming");
        for (const LteServerData& entry : upcoming)
            ExplorationBanner::InitializeContainer(*groups, entry, *LteServer::FindData(entry.id), true);

        std::vector<ContentPromoAsset> promos = ContentPromoAsset::LoadAll();
        if (!promos.empty()) Look::AddNote(*groups, "lte_upcoming_content");
        for (const ContentPromoAsset& promo : promos) ExplorationBanner::InitializePromo(*groups, promo);
    }

    bool isStale = false;
};

// While the schedule is still loading this is false too, so the tab then shows
// "w_internet_required" even though there is a connection.
bool IsScheduleRead() {
    return LteServer::ServerConnectedAndHasTime() && LteServer::state() != LteServer::EventServerState::SERVER_LOADING;
}

SceneObject& MakeExplorations(SceneObject& parent) {
    SceneObject& panel = AddRect(parent, "explorations").object();
    panel.Add<ExplorationTabUI>([&](ExplorationTabUI& tab) {
        SectionTabs& sections = AddSectionTabs(panel);
        SceneObject& column = sections.AddSection("events", "w_explore");
        AddBadgeCount(sections.Strip().object());
        tab.groups = Look::AddColumn(column, "banners", 12);
        // This gate and the next are opposites, so either the banners or the note shows, not both.
        ShowWhile(*tab.groups, IsScheduleRead);
        ShowWhile(Look::AddNote(column, "w_internet_required").object(), Gates::Not(IsScheduleRead));
    });
    return panel;
}

// Initialising this constant at program start registers the builder, and the path is the key it is
// registered under.
const RegisterTemplate explorations("ui/dashboard/Explorations", MakeExplorations);

}   // namespace

}   // namespace game
