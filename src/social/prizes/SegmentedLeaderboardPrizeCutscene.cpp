/*
 * Plays the prize cutscene as a chain of coroutines. Show stores the prize and the place before
 * Begin, because Perform and the routines it awaits read them. Perform awaits the medal, then one
 * card after another, then the summary, and each step waits for the player: for the claim, a tap
 * or the closing of the panel.
 */
#include "social/prizes/SegmentedLeaderboardPrizeCutscene.h"

#include "engine/motion/Turns.h"
#include "presentation/audio/AudioController.h"
#include "social/prizes/PrizeWidgets.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

using namespace engine;
using Cutscene = SegmentedLeaderboardPrizeCutscene;

namespace {

constexpr Duration MEDAL_IN = 0.3_s, CARD_TURN = 0.2_s;

// A press that was meant for the previous card doesn't count.
Routine Bring(Ref<PrizeCard> card, Duration duration) {
    // The hold is a local of the coroutine, so it lasts through the wait below and ends with the
    // routine.
    InputHold input = ui().HoldInput();
    card->Play(duration);
    co_await duration;
}

}   // namespace

void Cutscene::Show(const SegLeaderboardRankGroup& prize, int pos) {
    Cutscene& cutscene = MakeScreen().Add<Cutscene>();
    cutscene.curPrize = prize;
    cutscene.place = pos;
    cutscene.Begin();
}

void Cutscene::Build(SceneObject& contents) {
    AddHalo(contents, Look::HIGHLIGHT.WithAlpha(0.16f), 6);
    SceneObject& rays = AddHalo(contents, Look::HIGHLIGHT.WithAlpha(0.12f), 7, "rays");
    // At t = 0.25 the rays stand at 90 degrees. The last angle, 360, looks like the first, so the
    // loop shows no jump.
    Drive(rays, 60_s, [&rays](float t) { rays.SetRotation(Euler({0, 0, 360 * t})); }).Loops();
}

Routine Cutscene::Perform() {
    using enum Reward::Kind;
    // Orders the cards alone. The summary calls Contents without it.
    static constexpr std::array ORDER = {Logits, Varadodiz, Star, DarkMatter, Geode, Mutagen};
    co_await Congratulate();
    std::vector<PrizeCardData> parts = PrizeSegments::Contents(curPrize, ORDER);
    for (const PrizeCardData& part : parts) co_await ShowCard(part);
    co_await ShowLeaderboardRewardSummary();
}

Routine Cutscene::Congratulate() {
    auto& medal = Look::AddColumn(*prizeContainer, "medal", 14).Add<SegLeaderboardCongrats3D>();
    medal.Init(place);
    SceneObject& claim =
        Look::AddButton(*prizeContainer, "seg_claim_button", Look::MAIN, [this] { isClaimed = true; }).object();
    RectOf(claim).PlaceAt(CENTER, {0, -215}, {240, 52});
    claim.SetScale(0.5f);
    ScaleTo(claim, 1, MEDAL_IN).Ease(OutBack);
    CanvasGroup& look = claim.GetOrAdd<CanvasGroup>();
    look.SetAlpha(0);
    FadeTo(look, 1, MEDAL_IN);
    AudioController::getSingleton().PlaySfx("besttime"_sound);
    co_await Bring(medal, MEDAL_IN);
    // The button sets the flag, and so does OnBGClicked when it gets no ray. Nothing sets it back.
    co_await Until{[this] { return isClaimed; }};
    // The button is on its way out for another 0.2 s and must not catch presses meanwhile. Nothing
    // waits for that time, so the next card comes in while button and medal leave.
    look.SetBlocksPointer(false);
    ScaleTo(claim, 2, CARD_TURN);
    FadeTo(look, 0, CARD_TURN);
    claim.Destroy(CARD_TURN);
    medal.Close(CARD_TURN);
}

// The part is taken by value, so the coroutine keeps its own copy across its waits.
Routine Cutscene::ShowCard(PrizeCardData part) {
    auto& card = Look::AddColumn(*prizeContainer, "reward card", 12).Add<SegLeaderboardPrizeUI>();
    card.Init(part);
    AudioController::getSingleton().PlaySfx("card_reveal_1"_sound);
    co_await Bring(card, CARD_TURN);
    co_await Tap();
    card.Close(CARD_TURN);
}

Routine Cutscene::ShowLeaderboardRewardSummary() {
    Ref<UIDecisionPanel> panel = ui().ShowDecisionPanel({.headerText = "seg_your_prize",
                                                         .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                                                         .pause = false,
                                                         .dismissOnBackgroundTouch = true,
                                                         .startPoint = ScreenEdge::Background});
    AddPrizeSummary(*panel->content, curPrize);
    // The panel may be gone by the time of the test, so the reference is checked before IsClosing.
    // The wait ends as soon as the closing begins.
    co_await Until{[&panel] { return !panel || panel->IsClosing(); }};
}

}   // namespace game
