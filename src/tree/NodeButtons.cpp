/*
 * Gives the buttons of a node their movement. The buy button sets its colours, visibility and size
 * anew in each frame from canAfford and the tutorial's block on input. The tile button shrinks
 * when pressed, and swells and settles when clicked. Both store their size at rest first and scale
 * from that, so changes never add up.
 */
#include "tree/NodeButtons.h"

#include "core/ConstantColors.h"
#include "engine/base/Clocks.h"
#include "tutorial/Tutorial_Manager.h"

using namespace engine;

namespace game {

// -- The buy button

void BuyBtnView::OnCreate() {
    buyOptionStrScl = object().Scale();
    UpdateView();
}

void BuyBtnView::ShowUpgradeIcon() {
    if (!upgradeIcon) return;
    icon->object().SetActive(false);
    upgradeIcon->object().SetActive(true);
}

void BuyBtnView::HideUpgradeIcon() {
    icon->object().SetActive(true);
    if (upgradeIcon) upgradeIcon->object().SetActive(false);
}

void BuyBtnView::UpdateView() {
    constexpr float BREATH = 4, DEPTH = 0.045f;   // seconds, and part of its size
    auto paint = [](const Ref<SpriteRenderer>& part, const Color& color) {
        if (!part) return;
        part->SetEnabled(!Tutorial_Manager::blockNodeInput);
        part->SetColor(color);
    };
    Color ink = canAfford ? WHITE : Constants::COLOR_GREY24;
    for (const auto& sign : {icon, upgradeIcon, gamepadWidget}) paint(sign, ink);
    paint(bg, canAfford ? Constants::COLOR_OF_MONEY : Constants::COLOR_DARKISH_GREY);

    // The size swings between 0.955 and 1.045 of the rest: after 1 of the 4 seconds the sine is 1.
    // Resetting delta below lets the next breath begin at the size at rest.
    float size = canAfford ? 1 + DEPTH * std::sin(delta * 2 * std::numbers::pi_v<float> / BREATH) : 0.8f;
    object().SetScale(buyOptionStrScl * size);
    delta = canAfford ? delta + float(clocks().DeltaTime()) : 0;
}

// -- The answer to a finger

void BtnTile::Init() {
    if (!bounceTr) bounceTr = object();
    // Call this while the part is at rest, since its present scale becomes the measure for each
    // later movement.
    srtScale = bounceTr->Scale();
}

Tween& BtnTile::Scale(float size, Duration duration) {
    moving = ScaleTo(*bounceTr, srtScale * size, duration).Ease(OutQuad).InRealTime();
    return moving;
}

void BtnTile::ButtonDown() { Scale(0.9f, 0.1_s); }

void BtnTile::ButtonExit() { Scale(1, 0.1_s); }

void BtnTile::ButtonClicked() {
    // The press has left the part at up to 0.9 of its size, so it is put back first and the swell
    // starts from rest.
    bounceTr->SetScale(srtScale);
    Scale(1.15f, 0.15_s).Then([this] { Scale(1, 0.15_s); });
}

}   // namespace game
