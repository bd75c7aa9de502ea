#include "tree/views/TapEmptySpace.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "engine/base/Lasting.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "presentation/audio/AudioController.h"
#include "text/CurrencyTexts.h"
#include "ui/UIManager.h"
#include "ui/hud/BankGroupUI.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

// In events, science and the dinosaurs' currency have changed their places.
CurrencyType CurrencyOf(TapEmptySpace::ClickerType type) {
    using enum TapEmptySpace::ClickerType;
    bool isEvent = GameScene::IsEventScene();
    switch (type) {
        case Idea: return CurrencyType::IDEA;
        case Dino: return isEvent ? CurrencyType::SCI : CurrencyType::DINO;
        case Sci: return isEvent ? CurrencyType::DINO : CurrencyType::SCI;
        case ALL: break;
        default: return CurrencyType::ZEZ;
    }
    // One of those that the player already has.
    const Cry& bank = Calculator::bank();
    std::vector<CurrencyType> candidates{CurrencyType::ZEZ};
    if (bank.b > 0) candidates.push_back(CurrencyType::IDEA);
    if (bank.e > 0) candidates.push_back(CurrencyType::SCI);
    if (bank.f > 0) candidates.push_back(CurrencyType::DINO);
    return engine::random().Pick(candidates);
}

}   // namespace

void TapEmptySpace::OnPointerClick(PointerEvent& event) {
    if (allowTap && event.IsPrimary()) TriggerBackgroundTap(event.position);
}

void TapEmptySpace::TriggerBackgroundTap(Vector2 screenPoint) {
    if (type == ClickerType::None || !EconomyLoop::instance().AllowTapInput()) return;
    CurrencyType currency = CurrencyOf(type);
    TapIncome::Paid paid = TapIncome::Pay(currency, scale, true);
    PrimaryMissionInteractionProgress::CreditTapValue(currency, paid.amount);
    AudioController::getSingleton().PlaySfx("tap");
    ShowTapAmount(paid.amount, screenPoint);
    if (!paid.isCritical) return;
    // Beside the finger and what shines below it; the amount rises.
    Vector2 beside(74 * ui().Canvas().ScaleFactor(), 0);
    ui().Popups->ShowFloatingPopup("2X!", screenPoint + beside, {0.75_s, -40, true});
}

// A ring of light runs outwards from where the tap fell.
static void ShowRipple(Canvas& canvas, Vector2 place, const Color& color) {
    constexpr float SIZE = 110;
    CanvasRect& rect = AddRect(canvas.object(), "ripple");
    rect.SetAnchors(BOTTOM_LEFT).SetPivot(CENTER).SetAnchoredPosition(place).SetSize(Vector2(SIZE));
    Image& ring = rect.object().Add<Image>();
    ring.takesPointer = false;
    ring.SetStyle({.top = CLEAR, .bottom = CLEAR, .radius = SIZE, .border = color, .borderWidth = 3});
    Drive(ring, 0.45_s,
          [&ring](float t) {
              ring.object().SetScale(0.2f + 0.8f * OutCubic(t));
              ring.SetAlpha(0.7f * (1 - t));
          })
        .InRealTime()
        .Then([&ring] { ring.object().Destroy(); });
}

void ShowTapAmount(const Cry& amount, Vector2 screenPoint) {
    static Ref<Canvas> canvas;
    if (!canvas) {
        canvas = AddWindowCanvas(world().Active().Add("taps"), 5);
        canvas->takesPointers = false;
    }
    Color color = BankGroupUI::ColorOf(amount);
    Vector2 start = canvas->FromScreen(screenPoint);
    ShowRipple(*canvas, start, color);

    // Fast taps don't hide each other's amounts: each flies where the last ones didn't.
    constexpr float GOLDEN = 0.618034f;
    static Lasting<float> way = 0;
    way = std::fmod(way + GOLDEN, 1.f);
    CanvasRect& place = AddRect(canvas->object(), "amount");
    start.y += 16;
    Vector2 drift = Vector2(std::cos(way * 2 + 0.57f), std::sin(way * 2 + 0.57f)) * 95.f;
    place.SetAnchors(BOTTOM_LEFT).SetPivot(CENTER).SetAnchoredPosition(start).SetSize({160, 30});
    Label& label = place.object().Add<Label>();
    label.takesPointer = false;
    label.SetStyle({.size = 24,
                    .color = color,
                    .glow = Color::Hex(0x05090f, 0.8f),
                    .glowWidth = 4,
                    .bold = true,
                    .align = TextAlign::Center,
                    .anchor = TextAnchor::Middle});
    label.SetText("+" + MakeReadableCry(amount, {.showIcons = false}) + GetCryIconText(amount));
    Drive(label, 0.9_s,
          [&label, &place, start, drift](float t) {
              place.SetAnchoredPosition(start + drift * OutCubic(t));
              label.SetAlpha(1 - t * t * t);
          })
        .InRealTime()
        .Then([&place] { place.object().Destroy(); });
}

}   // namespace game
