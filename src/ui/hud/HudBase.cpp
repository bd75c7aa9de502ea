#include "ui/hud/HudBase.h"

#include "core/BySimulation.h"
#include "core/GameController.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"

using namespace engine;

namespace game {

void HudBase::Init() {
    if (!Dashboard) Dashboard = object().GetInChildren<AbstractDashboard>(Inactive::Include);
    if (Dashboard) initTracker.InitObject(Dashboard.Get());
    portrait->Init(*this);
    landscape->Init(*this);
    // The layout is chosen when the window's size is first read.
    state = HudState::Minimized;
}

void HudBase::Cleanup() { initTracker.CleanupAll(); }

HudLayout& HudBase::GetCurrentLayout() const {
    if (UIManager::Orientation() == GameOrientation::Landscape) return *landscape;
    return *portrait;
}

Rect HudBase::WorldArea() const {
    const CanvasRect* viewport = GetCurrentLayout().viewportPanel.Get();
    return viewport && viewport->canvas() ? viewport->AreaOnScreen() : Rect();
}

Vector2 HudBase::GetTopBarPoint() const {
    Rect area = mainContents->Area();
    return mainContents->ToScreen({area.Center().x, area.max.y - portrait->topBarHeight});
}

// -- States

void HudBase::SetState(HudState newState, Duration duration) {
    if (!standsStill) SetStateWithCallback(newState, duration, nullptr);
}

void HudBase::SetStateWithCallback(HudState newState, Duration duration, std::function<void()> callAfter) {
    if (logEvents) LogInfo("SetLayoutMode {}", NameOf(newState));
    // In a wide window the panel has its full size beside the world, and the buttons below the world stay.
    bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
    bool wasOut = state > HudState::Minimized;
    state = isWide && newState == HudState::Maximized ? HudState::Split : newState;
    if (!wasOut && state > HudState::Minimized && duration != Duration()) GetCurrentLayout().ShieldDashboard();
    GetCurrentLayout().SetState(state, duration, std::move(callAfter));
    if (Dashboard) {
        if (state == HudState::Minimized) Dashboard->ClearActiveTab();
        // A panel that the player pulls up all the way at once marks its tab, too.
        if (state == HudState::Split || (state == HudState::Maximized && !wasOut)) Dashboard->RestoreActiveTab();
        if (state == HudState::Maximized) Dashboard->RefreshStore();
    }
    OnStateChanged.Raise(state);
}

void HudBase::UseDashboard(AbstractDashboard& dashboard, CanvasRect& tabRow) {
    Dashboard->HideContents();
    Dashboard->object().SetActive(false);
    tabs->object().SetActive(false);
    Dashboard = dashboard;
    tabs = tabRow;
    dashboard.object().SetActive(true);
    tabRow.object().SetActive(true);
    if (UIManager::Orientation() == GameOrientation::Landscape) SetLandscape();
    if (UIManager::Orientation() == GameOrientation::Portrait) SetPortrait();
}

// -- Orientation. When the window turns, the state is applied anew, also while the HUD stands still, since the other
// layout doesn't know the state yet.

void HudBase::SetLandscape() {
    portrait->Unload();
    landscape->Load();
    SizeTabs({.main = {53, 50}, .beyond = {50, 50}, .event = {54, 50}});
    SetStateWithCallback(state, {}, nullptr);
}

void HudBase::SetPortrait() {
    landscape->Unload();
    portrait->Load();
    SizeTabs({.main = {70, 60}, .beyond = {70, 50}, .event = {72, 60}});
    // The dashboard's contents stay hidden, but the player needs the tabs to open the dashboard.
    if (Dashboard && state <= HudState::Minimized) Dashboard->object().SetActive(true);
    SetStateWithCallback(state, {}, nullptr);
}

void HudBase::SizeTabs(const BySimulation<Vector2>& size) {
    if (Dashboard && Dashboard->gridLayoutGroup) Dashboard->gridLayoutGroup->SetCellSize(*size);
}

// -- Layers

void HudCanvasGroupController::FadeOut(Duration time) {
    Group().SetBlocksPointer(false);
    fading = FadeTo(Group(), 0, time).InRealTime();
}

void HudCanvasGroupController::FadeIn(Duration time) {
    fading = FadeTo(Group(), 1, time).InRealTime().Then([this] { Group().SetBlocksPointer(true); });
}

void HudCanvasGroupController::Hide() {
    fading.Cancel();
    Group().SetBlocksPointer(false);
    Group().SetAlpha(0);
}

void HudCanvasGroupController::Show() {
    fading.Cancel();
    Group().SetBlocksPointer(true);
    Group().SetAlpha(1);
}

void HudUnloader::OnCreate() {
    HudBase::OnStateChanged.Connect(this, [this](HudState) { Refresh(); });
    GameController::OnViewChange.Connect(this, [this](GameViewID) { Refresh(); });
}

void HudUnloader::Refresh() {
    bool loaded = ui().hud && ui().hud->GetState() != HudState::Unloaded;
    scaling = (loaded ? ScaleTo(object(), 1, 0.15_s).Ease(OutBack) : ScaleTo(object(), 0, 0.15_s)).InRealTime();
}

}   // namespace game
