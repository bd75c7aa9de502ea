#include "game/TapEmptySpace.h"

#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "engine/base/Random.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Scene.h"
#include "presentation/audio/AudioController.h"
#include "text/CurrencyTexts.h"
#include "ui/Look.h"

using namespace engine;

namespace game {

void TapEmptySpace::OnPointerClick(PointerEvent& event) {
    if (allowTap && event.IsPrimary()) TriggerBackgroundTap(event.position);
}

void TapEmptySpace::TriggerBackgroundTap(Vector2 screenPoint) {
    if (type == ClickerType::None || !EconomyLoop::instance().AllowTapInput()) return;
    Cry amount = type == ClickerType::Idea ? Cry::MakeB(scale) : Cry::MakeA(scale);
    Calculator::GivePayment(amount);
    AudioController::getSingleton().PlaySfx("tap");
    ShowTapAmount(amount, screenPoint);
}

void ShowTapAmount(const Cry& amount, Vector2 screenPoint) {
    static Ref<Canvas> canvas;
    if (!canvas) {
        canvas = AddCanvas(world().Active(), "taps", 5);
        canvas->takesPointers = false;
    }
    CanvasRect& place = AddRect(canvas->object(), "amount");
    Vector2 drift(float(engine::random().Range(-18.0, 18.0)), 46);
    Vector2 start = canvas->FromScreen(screenPoint) + Vector2(0, 14);
    place.SetAnchors(BOTTOM_LEFT).SetPivot(CENTER).SetAnchoredPosition(start).SetSize({160, 30});
    Label& label = place.object().Add<Label>();
    label.takesPointer = false;
    label.SetStyle({.size = 18,
                    .color = Look::ENTROPY,
                    .glow = Color::Hex(0x05090f, 0.8f),
                    .glowWidth = 4,
                    .bold = true,
                    .align = TextAlign::Center,
                    .anchor = TextAnchor::Middle});
    label.SetText("+" + MakeReadableCry(amount));
    Drive(label, 0.9_s, [&label, &place, start, drift](float t) {
        place.SetAnchoredPosition(start + drift * OutCubic(t));
        label.SetAlpha(1 - t * t * t);
    }).InRealTime().Then([&place] { place.object().Destroy(); });
}

}   // namespace game
