/*
 * Builds the coin game's overlay and moves it in and out. AddTo creates it hidden, Load shows it
 * and Unload hides it again, both through SlideTo, which fades the logo and moves the close button
 * together. The button doesn't hide the overlay itself but asks the manager to leave the game.
 */
#include "tree/gardens/coin/CoinFlipUI.h"

#include "engine/pictures/Sprite.h"
#include "presentation/audio/AudioController.h"
#include "tree/gardens/coin/CoinFlipManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

constexpr float ASIDE = 155;   // how far beyond the right edge the button waits

CoinFlipUI& CoinFlipUI::AddTo(SceneObject& canvas) {
    SceneObject& object = AddRect(canvas, "coin flip").object();
    object.MoveToBack();
    CoinFlipUI& overlay = object.Add<CoinFlipUI>();
    // This child is what gets switched on and off. The component's own object stays active, since
    // the slide and the delayed hiding run on it.
    overlay.canvasGroup = &AddRect(object, "shown").object();

    overlay.closeButtonContainer = &AddRect(*overlay.canvasGroup, "corner").PlaceAt(TOP_RIGHT, {ASIDE, 0}, {140, 84});
    SceneObject& close =
        Look::AddButton(overlay.closeButtonContainer->object(), "w_close", Look::DISMISS, OnClosePressed).object();
    RectOf(close).Fill(Margins::All(18));

    SceneObject& logo = AddRect(*overlay.canvasGroup, "logo").PlaceAt(TOP_LEFT, {18, -14}, {240, 56}).object();
    overlay.logo = &logo.Add<CanvasGroup>();
    overlay.logo->SetAlpha(0);
    overlay.logo->SetBlocksPointer(false);
    RectOf(Look::AddLens(logo, "sign", FindSprite("sprites/ui/coin_flip"), Look::HIGHLIGHT, 56).object())
        .PlaceAt(LEFT, {0, 0}, {56, 56});
    Label& name = Look::AddTitle(logo, "coin_flip_logo");
    Look::Align(name, TextAlign::Left);
    RectOf(name.object()).PlaceAt(LEFT, {66, 0}, {180, 30});
    Look::KeepToOneLine(name);
    overlay.canvasGroup->SetActive(false);
    return overlay;
}

void CoinFlipUI::SlideTo(float shown) {
    // Starts from the present alpha, so a change of direction halfway goes on without a jump.
    sliding = DriveValue(*this, logo->Alpha(), shown, 0.2_s, [this](float now) {
        logo->SetAlpha(now);
        closeButtonContainer->SetAnchoredPosition({ASIDE * (1 - now), 0});
    });
    sliding.Ease(OutExpo).InRealTime();
}

void CoinFlipUI::Load() {
    // Without this, a Load shortly after an Unload would be hidden again by the call still
    // waiting.
    loadUnloadTween.Cancel();
    canvasGroup->SetActive(true);
    AudioController::getSingleton().PlaySfx("panelLoad"_sound);
    SlideTo(1);
}

void CoinFlipUI::Unload() {
    SlideTo(0);
    // The delay is longer than the slide of 0.2 seconds.
    loadUnloadTween = CallLater(*this, 0.3_s, [this] { canvasGroup->SetActive(false); });
    if (auto* root = object().GetInParents<UIManager>()) root->DisableUIInput(0.2_s);
}

void CoinFlipUI::OnClosePressed() {
    if (CoinFlipManager::instance) CoinFlipManager::instance->ExitCoinFlipMode();
}

}   // namespace game
