#include "ui/UIManager.h"

#include "core/GameController.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "items/ItemInfo.h"
#include "save/SaveNotices.h"
#include "save/SaveRestore.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/Turns.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

UIManager& ui() {
    if (!GameController::UI) BuildUI(world().Active());
    return *GameController::UI;
}

void UIManager::OnCreate() {
    GameController::UI = this;
    orientation = GameOrientation::Unset;
}

void UIManager::Init() {
    orientation = GameOrientation::Unset;
    lastScreenWidth = lastScreenHeight = 0;
    if (hud) initTracker.InitObject(hud.Get());
}

void UIManager::Cleanup() { initTracker.CleanupAll(); }

void UIManager::OnDestroy() { Cleanup(); }

// -- Panels

SceneObject& UIManager::GetPanelContainer() const { return panelCanvasGroup ? panelCanvasGroup->object() : object(); }

UIDecisionPanel* UIManager::ShowDecisionPanel(const UIDecisionPanelParams& param) {
    return &MakeDecisionPanel(GetPanelContainer(), param);
}

UIDecisionPanel* UIManager::ShowFullScreenPanel(const UIDecisionPanelParams& param) {
    return &MakeFullScreenPanel(GetPanelContainer(), param);
}

UIDecisionPanel* UIManager::ShowDecisionPanel(const std::string& bodyText, const std::string& buttonText,
                                              const std::string& spriteURL, std::function<void()> onButtonDown) {
    return ShowDecisionPanel(
        {.bodyText = bodyText,
         .spriteURL = spriteURL,
         .buttonParams = {{.color = Look::DISMISS, .text = buttonText, .onButtonDown = std::move(onButtonDown)}}});
}

void UIManager::ShowSaveNotice() {
    std::optional<SaveNotice> notice = SaveNotice::TakeNext();
    // No click beside it closes a notice of a loss, or that nothing is saved as long as this game goes on.
    bool wantsAnswer = !notice->dueKey.empty() || notice->offersGameOnDisk;
    UIDecisionPanelParams request{
        .headerText = notice->header.empty() ? std::nullopt : std::optional(notice->header),
        .bodyText = notice->body,
        .spriteURL = notice->picture,
        .buttonParams = {{.color = Look::DISMISS, .text = "w_ok", .placeInRow = true, .height = 50}},
        .showCloseButton = !wantsAnswer,
        .dismissOnBackgroundTouch = !wantsAnswer,
        .onDismiss = [notice] { notice->MarkAsRead(); }};
    if (!notice->details.empty())
        request.bodyText = LocalizedUiText::Get(notice->body) + "\n\n" + Utility::Verbatim(notice->details);
    if (notice->offersBackups) {
        request.buttonParams.push_back({.color = Look::MAIN,
                                        .text = "w_backups",
                                        .onButtonDown = [] { SaveRestore::OpenBackupUI(); },
                                        .closePanelOnButtonDown = true,
                                        .placeInRow = true,
                                        .height = 50});
    }
    if (notice->offersGameOnDisk) {
        request.buttonParams.push_back({.color = Look::MAIN,
                                        .text = "w_load",
                                        .onButtonDown = SaveRestore::GoOnFromDisk,
                                        .closePanelOnButtonDown = true,
                                        .placeInRow = true,
                                        .height = 50});
    }
    ShowDecisionPanel(request);
}

SceneObject& UIManager::ShowPanel(std::string_view path) { return Template::Find(path).Make(GetPanelContainer()); }

void UIManager::ShowOptions() {
    if (!noOptions) ShowPanel("ui/CanvasPause");
}

// -- Input

void UIManager::SetInput(bool enabled) {
    ++inputVersion;
    IsInputEnabled = bBackButtonActive = enabled;
    Canvas().takesPointers = enabled;
    // The world can't be touched either, through whichever camera. Cameras that never take pointers are left alone.
    if (enabled) {
        for (auto& camera : std::exchange(blockedCameras, {})) {
            if (camera) static_cast<Camera&>(*camera).takesPointers = true;
        }
    } else {
        for (Camera* camera : Camera::InOrder()) {
            if (std::exchange(camera->takesPointers, false)) blockedCameras.push_back(camera);
        }
        pointers().LetGo();
    }
    OnInputSet.Raise(enabled);
}

void UIManager::EnableUIInput() { SetInput(true); }

void UIManager::DisableUIInput() {
    // A view that the player asked for and that isn't there yet must not come into the middle of a sequence.
    GameController::CancelPendingViewLoad();
    SetInput(false);
}

void UIManager::DisableUIInput(Duration duration) {
    DisableUIInput();
    disableInputTween = CallLater(*this, duration, [this, version = inputVersion] {
                            if (inputVersion == version) EnableUIInput();
                        }).InRealTime();
}

InputHold UIManager::HoldInput() { return InputHold(*this); }

InputHold::InputHold(UIManager& root) : root(root) {
    root.DisableUIInput();
    root.versionOfLastHold = root.inputVersion;
    ++root.inputHolds;
}

void InputHold::End() {
    Ref<UIManager> held = std::exchange(root, nullptr);
    if (!held || --held->inputHolds > 0 || world().IsTearingDown()) return;   // the next scene frees input itself
    if (held->inputVersion == held->versionOfLastHold) held->EnableUIInput();
}

// -- Hiding the HUD

HudHold UIManager::HideHud() {
    if (Popups) Popups->ClearAllPopups();   // what the player has just collected would float over the show
    return HudHold(hud.Get());
}

HudHold::HudHold(HudBase* hud) : hud(hud), show(showRuns.Take()) {
    if (!hud) return;
    if (hud->holds++ == 0 || hud->GetState() != HudState::Unloaded) hud->stateBeforeHolds = hud->GetState();
    hud->SetState(HudState::Unloaded);
}

void HudHold::End() {
    show.reset();
    Ref<HudBase> held = std::exchange(hud, nullptr);
    if (!held || --held->holds > 0 || world().IsTearingDown()) return;   // with its scene, the HUD is destroyed, too
    if (held->GetState() == HudState::Unloaded) held->SetState(held->stateBeforeHolds);
}

// -- What lies over everything

void UIManager::SetModal(bool value, const std::string& modalText, bool isPurchase) {
    ++modalVersion;
    if (modalText.empty()) {
        HideBottomMessage();
    } else {
        ShowBottomMessage(modalText);
    }
    if (modalBG) modalBG->SetActive(value);
    if (purchaseModal) purchaseModal->SetActive(value && isPurchase);
}

void UIManager::ShowBottomMessage(const std::string& modalText) {
    if (!bottomMessageLabel) return;
    Look::SetTerm(*bottomMessageLabel, modalText);
    bottomMessageLabel->object().Parent()->SetActive(true);
}

void UIManager::HideBottomMessage() {
    if (bottomMessageLabel) bottomMessageLabel->object().Parent()->SetActive(false);
}

void UIManager::LevelUpFlash(Duration dur, const Color& color) {
    if (!levelUpVignette) return;
    levelUpVignette->object().SetActive(true);
    levelUpVignette->SetColor(color);
    flashing =
        ColorTo(*levelUpVignette, CLEAR, dur).InRealTime().Then([this] { levelUpVignette->object().SetActive(false); });
}

// -- The window's shape

bool UIManager::Detect_IsLandscape() { return IsLandscapeViewport(float(screen().width), float(screen().height)); }

float UIManager::MaxOverlaySize() const {
    return orientation == GameOrientation::Landscape ? referenceResolution.y - 200 : referenceResolution.x - 250;
}

void UIManager::OnFrame() {
    RefreshScreenLayout(screen().width, screen().height, screen().safeArea);
    if (SaveNotice::IsWaiting() && HasTurn(this, Weight::Saves)) ShowSaveNotice();
}

void UIManager::RefreshScreenLayout(int width, int height, const Rect& safeArea) {
    if (width < 1 || height < 1) return;
    bool sizeChanged = width != lastScreenWidth || height != lastScreenHeight;
    bool areaChanged = !(safeArea == lastSafeArea);
    if (!sizeChanged && !areaChanged && orientation != GameOrientation::Unset) return;
    lastScreenWidth = width;
    lastScreenHeight = height;
    lastSafeArea = safeArea;

    orientation = OrientationOf(float(width), float(height));
    if (sizeChanged) UpdateReferenceResolution(width, height);
    ApplyLayout();
    if (sizeChanged) OnResolutionChanged.Raise(orientation);
}

void UIManager::UpdateReferenceResolution(int width, int height) {
    CanvasReference canvas = CanvasReferenceFor(orientation, float(width), float(height));
    Canvas().SetReference(canvas.resolution, canvas.match);
    referenceResolution = game::ReferenceResolution(orientation, float(width), float(height));
    OnReferenceResolutionChanged.Raise(referenceResolution);
}

void UIManager::ApplyLayout() {
    if (hud) orientation == GameOrientation::Portrait ? hud->SetPortrait() : hud->SetLandscape();
    OnOrientationChanged.Raise(orientation);
}

}   // namespace game
