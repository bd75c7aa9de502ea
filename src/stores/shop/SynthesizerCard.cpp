/*
 * Shows the synthesizer as a card with a filling cube, a bar and a claim button, and leads the
 * player through claiming. The numbers are compared in each frame, and the card is rewritten when
 * one of them has changed, while the light moves all the time. A press on the button explains the
 * lock, bounces the waiting time or opens an offer to collect once or double. Both ways of
 * collecting end in the same function, which takes the amount from the rules and not from the
 * card.
 */
#include "stores/shop/SynthesizerCard.h"

#include "boosts/offers/AdOffer.h"
#include "core/AnalyticsNames.h"
#include "engine/base/Clocks.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/Pulses.h"
#include "rewards/calendar/DailySynthesisStrip.h"
#include "rewards/rules/Reward.h"
#include "stores/rules/Synthesizer.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/Localization.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace Texts = LocalizedUiText;
using Synthesizer = FreeRiduviInit;

FreeRiduviStore& FreeRiduviStore::Add(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "synthesizer panel", 16);
    row.Add<Image>().SetStyle(Look::RowGlass());
    row.Get<HorizontalLayout>()->SetPadding(Margins::All(16));
    return row.Add<FreeRiduviStore>([&](FreeRiduviStore& store) {
        const Sprite* cube = Reward::Of(Reward::Kind::Varadodiz).Icon();
        store.frame = &Look::AddLens(row, "lens", cube, Look::HIGHLIGHT, 84);
        // The lens's own picture is dimmed, and a second one of the same sprite lies over it. As
        // that one fills, the cube seems to light up from a faint outline.
        store.frame->object().Child(0).Get<Image>()->SetColor(Look::NOTE.WithAlpha(0.3f));
        store.fillCube = &Look::AddIcon(store.frame->object(), cube, 84 * 0.58f, Look::HIGHLIGHT);

        SceneObject& words = Look::AddColumn(row, "words", 7);
        // With a preferred width of 0 the column takes what room is left, so a long translation
        // can't push the button aside.
        words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        store.generatorText = &Look::AddName(words, "ui_riduviGenerator");
        store.currentChargeText = &Look::AddPlain(words, 18, Look::HIGHLIGHT, true);
        store.bar = &AddRect(words, "charges").object().Add<Quill::UI::QuillFillBar>();
        store.bar->object().Add<LayoutElement>().SetPreferredHeight(14);
        store.bar->SetColor(Look::HIGHLIGHT);
        store.bar->SetBackgroundColor(Look::NIGHT);
        store.bar->SetSegmentBackground(true);
        store.bar->SetSegmentSpacing(3);
        store.untilnextChargeText = &Look::AddPlain(words, Look::NOTE_SIZE, Look::NOTE);

        // The press is handled in every state, also while the card is locked or charging.
        store.claimButton = BuyButton::Add(row, "synthesizer", [&store] { store.ClaimRiduvi(); });
        store.claimButton.button->Get<LayoutElement>()->SetMin({104, 52}).SetPreferred({104, 52});
        // A new language changes none of the numbers that OnFrame compares, so the texts have to
        // be redone here.
        localization().OnLanguageChanged.Connect(&store, [&store] { store.UpdateTimer(); });
    });
}

void FreeRiduviStore::OnFrame() {
    std::tuple now(Synthesizer::Waiting(), Synthesizer::riduviMaxTicks(), int(Synthesizer::TimeTillNextCharge()));
    // The exchange stores the new numbers and hands back the old ones. Because the time is cut to
    // whole seconds, a running countdown rewrites the card about once a second and not in each
    // frame.
    if (std::exchange(shown, now) != now) UpdateTimer();
    ShowLight();
}

// While some wait and more are on their way, light runs over the cube, and the glow around it pulses.
void FreeRiduviStore::ShowLight() {
    bool isPartlyFull = Synthesizer::IsReady() && !Synthesizer::IsFull();
    // The shine runs from -0.3 to 1.7 in four seconds and starts over; at 1 second it stands at
    // 0.2. The value -1 is for a cube without shine.
    fillCube->SetShine(isPartlyFull ? float(std::fmod(clocks().RealTime() / 2, 2)) - 0.3f : -1);
    float strength = isPartlyFull ? std::lerp(0.3f, 1.0f, AlphaInOut::lerpValue()) : 1;
    ImageStyle style = frame->Style();
    // The glow grows with the bar: half full at full strength gives 0.5 * 1 * 0.5 = 0.25, and an
    // empty synthesizer has none.
    style.glow = Look::HIGHLIGHT.WithAlpha(0.5f * strength * bar->GetFill().amount);
    // The style is copied, changed in one field and put back, here and in UpdateTimer, so glow and
    // border don't wipe each other out.
    frame->SetStyle(style);
}

void FreeRiduviStore::UpdateTimer() {
    bool isUnlocked = Synthesizer::IsUnlocked(), isReady = Synthesizer::IsReady();
    int waiting = isUnlocked ? Synthesizer::Waiting() : 0, capacity = Synthesizer::riduviMaxTicks();
    // Two waiting of four make 0.5. The rules keep the capacity at 1 or more, so this never
    // divides by zero.
    float level = float(waiting) / float(capacity * Synthesizer::riduviPerTick);
    bar->SetSegments(capacity);
    bar->SetFillAmount(level);

    // The cube rises as the charge fills, and its frame lights up as the synthesizer does.
    float charge = 1 - float(Synthesizer::TimeTillNextCharge() / Synthesizer::timePerCharge());
    // As soon as one waits, the cube is shown whole and the progress of the next is left to the
    // text. Before that, 21600 of 86400 seconds left fill it to 0.75.
    fillCube->SetFill({.method = FillMethod::Vertical, .amount = !isUnlocked ? 0 : isReady ? 1 : charge});
    ImageStyle style = frame->Style();
    style.border = Mix(Look::NOTE.WithAlpha(0.4f), Look::HIGHLIGHT, level);
    frame->SetStyle(style);

    generatorText->SetColor(isReady ? Look::TEXT : Look::NOTE);
    currentChargeText->object().SetActive(isUnlocked);
    currentChargeText->SetText(fmt::format("{} {}", riduviText, waiting));
    std::string wait = Utility::FormatTimeSeconds(Synthesizer::TimeTillNextCharge());
    // The lock is asked first: a locked synthesizer is never called full and would otherwise show
    // a countdown.
    untilnextChargeText->SetText(!isUnlocked             ? Texts::Get("w_cube_synthesizer_locked")
                                 : Synthesizer::IsFull() ? Texts::Get("ui_full_claim")
                                                         : Texts::Format("w_cube_synthesizer_next", wait));
    claimButton.SetTexts(
        "", !isUnlocked ? "<sprite=104> " + Texts::Get("w_locked") : Texts::Get(isReady ? "d_claim" : "ui_charging"));
    claimButton.Show(isReady, Look::MAIN);
}

void FreeRiduviStore::BounceTimer() {
    // The text jumps to its larger size at once and shrinks back, so repeated presses start from
    // the same size.
    untilnextChargeText->object().SetScale(1.1f);
    bouncing = ScaleTo(untilnextChargeText->object(), 1, 0.2_s).InRealTime();
    AudioController::getSingleton().PlaySfx("locked"_sound);
}

static void Collect(bool isDoubled) {
    Cry paid = Cry::MakeC(Synthesizer::Claim(isDoubled));
    // Claim answers 0 when nothing is left to pay, so a second call for the same offer makes no
    // sound and shows no popup.
    if (paid.IsZero()) return;
    AudioController::getSingleton().PlaySfx("cubeSynthesizerCollect"_sound);
    ui().Popups->ShowFloatingPopup(MakeReadableCry(paid), screen().Center(), {.duration = 5_s});
    // They come from all over the screen.
    float size = float(std::max(screen().width, screen().height));
    ui().Popups->CryExplosion(paid, screen().Center(), 30, false, {.arcStrength = 200, .randomRadius = size});
}

void FreeRiduviStore::ClaimRiduvi() {
    // The lock comes first because a locked synthesizer isn't ready either, and would only bounce
    // its text without an explanation.
    if (!Synthesizer::IsUnlocked()) return LockedPopup();
    if (!Synthesizer::IsReady()) return BounceTimer();
    Template reward("ui/DailyDripRewardUI", [](SceneObject& panel) -> auto& {
        // This amount is read when the panel is built. The payment is read anew on collecting, so
        // it includes a charge that was finished in the meantime.
        return AddDailyRiduviReward(panel, Synthesizer::Waiting(), true);
    });
    // The double is paid also when the ad is closed early, or when there is none.
    auto doubled = [] { Collect(true); };
    // Collecting now pays once; watching the ad and closing it early share the handler that pays
    // double.
    ShowAdOffer({.name = AnalyticsNames::OFFER_CUBE_SYNTHESIZER_DOUBLE,
                 .panel = {.headerText = "w_cube_synthesizer",
                           .objParams = {{.made = reward}},
                           .pause = false,
                           .showCloseButton = true,
                           .dismissOnBackgroundTouch = true},
                 .collect = {"w_collect_now", [] { Collect(false); }},
                 .watch = {ForAnAd(Texts::Get("w_2x_reward")), doubled},
                 .onClosedEarly = doubled,
                 .paysWithoutAd = true});
}

void FreeRiduviStore::LockedPopup() {
    // The names are fetched in the current language and set into the sentence, two of them
    // highlighted.
    std::string body = Texts::Format("w_cube_synthesizer_info", Utility::Highlighted(Texts::Get("w_cube_synthesizer")),
                                     Utility::Highlighted(Texts::Get("a_ascension"_id)), Texts::Get("w_varadodiz"));
    ui().ShowDecisionPanel({.headerText = "w_cube_synthesizer",
                            .bodyText = body,
                            .spriteURL = "sprites/ui/cube_tut_img",
                            .spriteHeight = 110,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game
