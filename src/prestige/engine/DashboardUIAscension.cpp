#include "prestige/engine/DashboardUIAscension.h"

#include "engine/base/EnumNames.h"
#include "level/rules/PlayerLevel.h"
#include "research/panel/PredictionMatrixPanel.h"

using namespace engine;

namespace game {

using enum AbstractDashboard::PanelState;

static Lasting<AbstractDashboard::PanelState> lastEngineTab = ZezMetabit;

std::span<const DashboardUI::Tab> DashboardUIAscension::EngineTabs() {
    static constexpr Tab TABS[] = {
        {Terminus, "Terminus", "ui/engine/terminus", "ui/engine/Terminus"},
        {ZezMetabit, "Metabits", "ui/engine/metabits", "ui/engine/Metabits"},
        {IdeaMetabit, "Knowledge", "ui/engine/knowledge", "ui/engine/Knowledge"},
        {Chronos, "Chambers", "ui/icons/time", "ui/engine/TimeChambers"},
        {ResearchChips, "Chips", "ui/engine/chips", "ui/engine/Chips"},
        {Toolbox, "Tools", "ui/icons/toolbox", "ui/dashboard/Toolbox"},
        {Leaderboard, "Leaderboard", "ui/boards/podium", "ui/engine/Leaderboard"},
        {Stats, "Statistics", "ui/engine/statistics", "ui/UIStatPanel"},
        {PredictionMatrix, "Matrix", "ui/engine/matrix", "ui/engine/Matrix"},
    };
    return TABS;
}

void DashboardUIAscension::Init() {
    DashboardUI::Init();
    lastEngineTab = PlayerLevel::currentLevel() >= 2 ? ResearchChips : ZezMetabit;
}

AbstractDashboard::PanelState& DashboardUIAscension::LastState() { return lastEngineTab; }

void DashboardUIAscension::SetPanelState(PanelState state, bool sfx) {
    const DashboardPanel* panel = PanelOf(state);
    if (state == MegaReset) LogError("MegaReset state deprecated.");
    // The rest of the game may ask for a tab that only the main dashboard has, so this is no error.
    if (!panel) LogWarning("SetPanelState: unhandledState {}", NameOf(state));
    if (!panel || !panel->IsTabShown()) state = ZezMetabit;
    DashboardUI::SetPanelState(state, sfx);
    if (sfx && state == PredictionMatrix) PredictionMatrixPanel::CenterCameraOnWorldObject();
}

bool DashboardUIAscension::StatsPageActive() const { return PanelOf(Stats) && PanelOf(Stats)->IsActive(); }

int DashboardUIAscension::GetCount() const {
    int count = 0;
    for (PanelState tab : {ZezMetabit, IdeaMetabit, ResearchChips}) count += PanelOf(tab)->GetCount();
    return count;
}

}   // namespace game
