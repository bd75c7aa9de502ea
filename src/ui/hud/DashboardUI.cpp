#include "ui/hud/DashboardUI.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/scene/Template.h"
#include "presentation/audio/AudioController.h"
#include "text/Localization.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/UIToggleButton.h"

using namespace engine;

namespace game {

using enum AbstractDashboard::PanelState;

std::span<const DashboardUI::Tab> DashboardUI::MainTabs() {
    static constexpr Tab TABS[] = {
        {Objectives, "Missions", "ui/icons/missions", "ui/dashboard/Missions"},
        {Research, "Research", "ui/icons/research", "ui/dashboard/Research"},
        {PanelState::Life, "Life", "ui/icons/life", "ui/dashboard/Generators"},
        {Boost, "Boosts", "ui/icons/time", "ui/dashboard/Boosts"},
        {Toolbox, "Toolbox", "ui/icons/toolbox", "ui/dashboard/Toolbox"},
        {Exploration, "Explorations", "ui/icons/explorations", "ui/dashboard/Explorations"},
        {Achievement, "Achievements", "ui/icons/trophy", "ui/dashboard/Achievements"},
    };
    return TABS;
}

void DashboardUI::Init() {
    AbstractDashboard::Init();
    for (const Tab& tab : tabs) {
        if (Template::Has(tab.panel)) AddTab(tab);
    }
    ShowOnly(nullptr);
}

void DashboardUI::AddTab(const Tab& tab) {
    SceneObject& made = Template::Find(tab.panel).MakeHidden(*contents);
    auto* panel = made.Get<DashboardPanel>();
    InitObject(made.Get<Quill::Util::IInit>());
    UIToggleButton& button =
        Look::AddTab(*tabRow, tab.name, FindSprite(tab.icon), [this, state = tab.state] { SetPanelState(state); });
    button.actsAtPress = [this, state = tab.state] { return OpensAtPress(state); };
    AddIndicator(
        button.object(), [panel = Ref(panel)] { return panel ? panel->GetCount() : 0; },
        [panel = Ref(panel)] { return panel && panel->CountsPrizes(); });
    AddHoverName(button.object(), [term = "dashboard_" + ToLower(tab.name)] { return localization().Get(term); });
    ShowWhile(button.object(), [panel = Ref(panel)] { return panel && panel->IsTabShown(); });
    // Between changes the sign is left alone: the explorations put that of their event there.
    auto showLock = [&button, panel = Ref(panel), icon = FindSprite(tab.icon), wasLocked = false]() mutable {
        bool isLocked = panel && panel->IsLocked();
        if (std::exchange(wasLocked, isLocked) == isLocked) return;
        static_cast<Image&>(*button.sign).SetSprite(isLocked ? FindSprite("ui/icons/locked") : icon);
        button.sign->object().GetOrAdd<CanvasGroup>().SetAlpha(isLocked ? 0.2f : 1);
    };
    RefreshEvery(button.object(), 0.2_s, showLock);
    open.push_back({tab.state, button, panel});
}

// A tab that also brings up the HUD waits for the release; only the Beyond's toolbox doesn't.
bool DashboardUI::OpensAtPress(PanelState state) const {
    if (GameScene::IsBeyond() && state == Toolbox) return true;
    const HudBase* hud = object().GetInParents<HudBase>(Inactive::Include);
    return !GameScene::IsEventScene() && hud && hud->GetState() != HudState::Minimized;
}

const DashboardUI::OpenTab* DashboardUI::Find(PanelState state) const {
    auto found = std::ranges::find(open, state, &OpenTab::state);
    return found == open.end() ? nullptr : &*found;
}

// The ideas are a section of the generators' tab, and the Beyond's further bodies one of its bodies' tab. Any other
// missing tab belongs to another simulation.
const DashboardUI::OpenTab& DashboardUI::TabFor(PanelState state) const {
    bool isFurtherOut = state == Kuiper || state == Sentience;
    for (PanelState wanted : {state, state == Civ ? PanelState::Life : isFurtherOut ? Dinos : Research, Research}) {
        if (const OpenTab* tab = Find(wanted)) return *tab;
    }
    return open.front();
}

std::vector<UIToggleButton*> DashboardUI::GetStoreButtons() const {
    std::vector<UIToggleButton*> buttons;
    for (auto& tab : open) buttons.push_back(tab.button.Get());
    return buttons;
}

OrderedMap<UIToggleButton*, DashboardPanel*> DashboardUI::GetStoreMap() const {
    OrderedMap<UIToggleButton*, DashboardPanel*> panels;
    for (auto& tab : open) panels[tab.button.Get()] = tab.panel.Get();
    return panels;
}

DashboardPanel* DashboardUI::PanelOf(PanelState state) const {
    const OpenTab* tab = Find(state);
    return tab ? tab->panel.Get() : nullptr;
}

// -- One panel at a time

void DashboardUI::ShowOnly(const OpenTab* shown) {
    for (auto& tab : open) tab.panel->object().SetActive(&tab == shown);
    if (shown) shown->panel->Refresh();
}

void DashboardUI::SetPanelState(PanelState state, bool sfx) {
    if (open.empty()) return;
    const OpenTab* tab = &TabFor(state);
    bool wasOpen = LastState() == tab->state && tab->panel->object().IsActiveInScene();
    if (!wasOpen) openedAt = clocks().RealTime();

    HudBase* hud = object().GetInParents<HudBase>(Inactive::Include);
    if (hud && hud->GetState() == HudState::Minimized) hud->SetState(HudState::Split);
    ShowOnly(tab);
    for (auto& other : open) other.button->SetActiveMenuItem(&other == tab);
    if (wasOpen && sfx && !Pointers::IsDoubleClick(openedAt)) tab->panel->OnPressedAgain();
    if (sfx) AudioController::getSingleton().PlaySfx("changeTab"_sound);
    Calculator::CallOnUpdate();
    LastState() = tab->state;
    OnPanelStateChanged.Raise(state == Civ ? Civ : tab->state);
}

void DashboardUI::ShowContents() {
    Load();
    ShowOnly(open.empty() ? nullptr : &TabFor(LastState()));
}

void DashboardUI::HideContents() {
    ShowOnly(nullptr);
    if (UIManager::Orientation() == GameOrientation::Landscape) Unload();
}

// However much was bought in this frame, the panels are refreshed once.
void DashboardUI::OnAfterFrame() {
    if (!std::exchange(isStale, false)) return;
    for (auto& tab : open) tab.panel->Refresh();
}

// A slow machine takes several steps in one frame, and once is enough for that.
void DashboardUI::OnFixedStep() {
    if (std::exchange(lastFrame, clocks().FrameCount()) == clocks().FrameCount()) return;
    for (auto& tab : open) {
        if (tab.panel->object().IsActiveInScene()) tab.panel->UpdateCanAfford();
    }
}

}   // namespace game
