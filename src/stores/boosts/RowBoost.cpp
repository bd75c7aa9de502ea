#include "stores/boosts/RowBoost.h"

#include "core/ConstantColors.h"
#include "economy/Calculator.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CamShake.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// -- Every row

void RowBoost::Build(const char* name, const char* titleTerm, const Sprite* sprite, const Color& color) {
    object().Add<Image>().SetStyle(Look::RowGlass());
    object().Get<HorizontalLayout>()->SetPadding({.left = 10, .right = 8, .top = 12, .bottom = 12});
    SceneObject& place = AddRect(object(), "lens place").object();
    place.Add<LayoutElement>().SetMin({48, 48}).SetPreferred({48, 48});
    glow = &Look::AddLens(place, "lens", sprite, color, 48);
    icon = glow->object().Child(0).Get<Image>();
    icon->SetColor(color);

    SceneObject& words = Look::AddColumn(object(), "words", 3);
    words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    Look::KeepToOneLine(Look::AddName(words, titleTerm));
    txtTime = &Look::AddPlain(words, Look::TEXT_SIZE, color, true);
    txtDscr = &Look::AddPlain(words, 12, Look::NOTE);

    btn = BuyButton::Add(object(), name, [this] { buyProduct(); });
    btn.button->Get<LayoutElement>()->SetMin({84, 52}).SetPreferred({84, 52});
    btn.button->Button()->ignoresStrayClicks = true;
}

void RowBoost::OnFixedStep() {
    btn.Show(CanBeBought() && Calculator::bank().c >= price, Look::PREMIUM);
    btn.button->isDisabled = !CanBeBought();
    btn.SetTexts(LocalizedUiText::Get(actionTerm), fmt::format("{} {}", riduviText, price));
    UpdateView();
}

void RowBoost::buyProduct() {
    if (!CanBeBought()) return;
    if (Calculator::bank().c < price) return ui().ShowNotEnoughVaradodizPopup();
    Payout();
}

// -- Bursts

RowBuyCurrency& RowBuyCurrency::Add(SceneObject& parent, CurrencyType currency) {
    bool isIdea = currency == CurrencyType::IDEA;
    return Look::AddRow(parent, "burst", 10).Add<RowBuyCurrency>([&](RowBuyCurrency& row) {
        row.currencyType = currency;
        row.price = CurrencyBurst::PRICE;
        row.actionTerm = "w_fire";
        row.Build(isIdea ? "idea burst" : "entropy burst", isIdea ? "w_burst_ideas" : "w_burst_entropy",
                  FindInlineSprite(isIdea ? 1 : 0), isIdea ? Look::IDEAS : Look::ENTROPY);
        row.glow->object().Add<CamShake>();
    });
}

void RowBuyCurrency::ShowGlow(float scale) {
    constexpr float AT_REST = 10;
    ImageStyle style = glow->Style();
    style.glowWidth = AT_REST * scale;
    glow->SetStyle(style);
}

void RowBuyCurrency::ShowAmount(BigNumber amount) {
    txtTime->SetText(GetCurrencyIconText(currencyType) +
                     MakeReadableNumber(amount, {.compact = true, .allowDecimal = isPaying, .omitsZeros = !isPaying}));
}

void RowBuyCurrency::UpdateView() {
    if (!isPaying) ShowAmount(CurrencyBurst::CurrentPayOut(currencyType));
    bool isRecharging = payout.IsRunning() && !isPaying;
    txtDscr->SetText(LocalizedUiText::Get(isRecharging                                   ? "w_burst_recharging"
                                          : CurrencyBurst::BringsSomething(currencyType) ? "w_burst_note"
                                                                                         : "time_flux_idle"));
}

void RowBuyCurrency::Payout() {
    std::optional<BigNumber> amount = CurrencyBurst::Buy(currencyType);
    if (!amount) return;
    payout.Stop();
    payout = StartRoutine(PayoutCR(*amount));
}

Routine RowBuyCurrency::PayoutCR(BigNumber amount) {
    constexpr Duration PAYING = 2_s, RECHARGING = 2_s;
    isPaying = true;
    CamShake& shake = *glow->Get<CamShake>();
    shake.intensity = 40;
    shake.moveRange = 12;
    ShowGlow(5);
    scaling = ScaleTo(icon->object(), 0, PAYING).Ease(InBack).InRealTime();
    AudioController::getSingleton().PlaySfx(currencyType == CurrencyType::IDEA ? "IdeaBurst"_sound
                                                                               : "EntropyBurst"_sound);
    ui().Popups->CurrencyExplosion(currencyType, 40, glow->rect().AreaOnScreen().Center(),
                                   {.spawnDuration = PAYING, .arcDuration = 0.6_s, .arcStrength = 200});
    for (double passed = 0; passed < PAYING.Seconds(); passed += clocks().RealDeltaTime()) {
        ShowAmount(amount * (1 - passed / PAYING.Seconds()));
        co_await NextFrame();
    }

    Calm();
    scaling = ScaleTo(icon->object(), 1, RECHARGING).Ease(InOutSine).InRealTime();
    co_await RealTime{RECHARGING};
}

void RowBuyCurrency::Calm() {
    isPaying = false;
    CamShake& shake = *glow->Get<CamShake>();
    shake.intensity = shake.moveRange = 0;
    glow->rect().SetAnchoredPosition({0, 0});   // the shaking leaves it beside its place
    ShowGlow(1);
}

// The show ends with the row; the burst was paid before it began.
void RowBuyCurrency::OnDisable() {
    Calm();
    scaling.Cancel();
    icon->object().SetScale(1);
}

}   // namespace game
