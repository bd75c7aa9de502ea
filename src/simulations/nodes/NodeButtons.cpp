#include "simulations/nodes/NodeButtons.h"

#include "core/ConstantColors.h"
#include "engine/base/Clocks.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "tree/nodes/NodeBase.h"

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
    // How long a breath takes, in seconds, and how deep it goes, as a part of the button's size.
    constexpr float BREATH = 4, DEPTH = 0.045f;
    auto paint = [](const Ref<SpriteRenderer>& part, const Color& color) {
        if (!part) return;
        part->SetEnabled(!NodeBase::blockInput);
        part->SetColor(color);
    };
    Color ink = canAfford ? WHITE : Constants::COLOR_GREY50;
    for (const auto& sign : {icon, upgradeIcon, gamepadWidget}) paint(sign, ink);
    paint(bg, canAfford ? Constants::COLOR_OF_MONEY : Constants::COLOR_GREY12);

    float size = canAfford ? 1 + DEPTH * float(std::sin(delta * 2 * std::numbers::pi / BREATH)) : 0.8f;
    object().SetScale(buyOptionStrScl * size);
    delta = canAfford ? delta + clocks().DeltaTime() : 0;
}

// -- How a node answers to a finger

void BtnTile::Init() {
    if (!bounceTr) bounceTr = object();
    srtScale = bounceTr->Scale();
}

Tween& BtnTile::Scale(float size, Duration duration) {
    moving = ScaleTo(*bounceTr, srtScale * size, duration).Ease(OutQuad).InRealTime();
    return moving;
}

void BtnTile::ButtonDown() { Scale(0.9f, 0.1_s); }

void BtnTile::ButtonExit() { Scale(1, 0.1_s); }

// A hidden node isn't told that the finger lets go.
void BtnTile::OnDisable() {
    moving.Cancel();
    if (bounceTr) bounceTr->SetScale(srtScale);
}

void BtnTile::ButtonClicked() {
    bounceTr->SetScale(srtScale);
    Scale(1.15f, 0.15_s).Then([this] { Scale(1, 0.15_s); });
}

// -- The button that starts a progress bar

namespace {

constexpr int ABOVE_FACES = 6;   // so the button is drawn later than the faces of nodes, their rings and their words
constexpr float START_RADIUS = 0.42f;

}   // namespace

void BarStartBtn::OnCreate() {
    object().Add<CircleCollider>([](CircleCollider& collider) { collider.radius = START_RADIUS; });
    object().Add<ShapeRenderer>([](ShapeRenderer& shapes) { shapes.order = ABOVE_FACES; });
    arrow = &object().Add<SpriteRenderer>([](SpriteRenderer& sign) {
        sign.order = ABOVE_FACES + 1;
        sign.SetSprite(FindSprite("ui/icons/start"));
        sign.SetSize(Vector2(START_RADIUS));
    });
    Draw();
}

void BarStartBtn::Show(State newState) {
    if (std::exchange(state, newState) != newState) Draw();
}

void BarStartBtn::SetColor(const Color& newColor) {
    color = newColor;
    Draw();
}

void BarStartBtn::Draw() {
    bool isReady = state == State::ActiveButton, isRunning = state == State::Running;
    object().SetActive(isReady || isRunning);
    if (!arrow) return;   // the arrow was never shown
    arrow->SetEnabled(isReady);
    arrow->SetColor(color.Times(0.25f));
    // The button is a full lens to press; or a frame with a dot, while there is nothing to do.
    std::vector<Shape> shapes = {{.rect = Rect::Around({0, 0}, Vector2(START_RADIUS * 2)),
                                  .color = isReady ? color : Constants::COLOR_GREY12,
                                  .bottom = isReady ? color.Times(0.7f) : Constants::COLOR_GREY12,
                                  .border = color.Times(0.7f),
                                  .radius = 9,
                                  .borderWidth = 0.03f}};
    if (isRunning)
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(START_RADIUS * 0.5f)), .color = color, .radius = 9});
    Get<ShapeRenderer>()->SetShapes(std::move(shapes));
}

void BarStartBtn::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && onGenerateButtonPressed) onGenerateButtonPressed();
}

}   // namespace game
