/*
 * Builds and fills the view that compares a unit's tier with the next one. Build makes the parts
 * for both cases once, and Configure or ConfigureMaximum then chooses between them through
 * ShowTier, which also puts the roll back to its start. PlayRefinementAnimation is for a view that
 * Configure has filled, as it moves the texts set there. The rings show a full tier until
 * MirrorCardRings gives them a card to follow; from then on they copy its state after each frame.
 */
#include "research/card/PredictionMatrixPromotionComparison.h"

#include "engine/scene/Template.h"
#include "prestige/engine/EngineLook.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

using Comparison = PredictionMatrixPromotionComparison;
using PredictionMatrixLocalization::FormatBoost;

namespace {

constexpr Vector2 TIER_WINDOW{70, 52};
// The template is registered when the program's static objects are set up, so the view can be made
// by its path without a call to Build.
const RegisterTemplate comparison(Comparison::PATH, Comparison::Build);

}   // namespace

SceneObject& Comparison::Build(SceneObject& parent) {
    SceneObject& column = Look::AddColumn(parent, "comparison", 10);
    column.Add<Comparison>([&](Comparison& view) {
        SceneObject& head = Look::AddRow(column, "head", 24);
        head.Get<HorizontalLayout>()->SetAlignment(CENTER);
        head.Get<HorizontalLayout>()->SetPadding({.top = 12, .bottom = 6});
        view.rings = PredictionRings::AddTo(head, 112);
        SceneObject& tier = Look::AddColumn(head, "tier", 0);
        tier.Add<LayoutElement>().SetFlexible({0, 0});
        EngineLook::Centered(Look::AddNote(tier, "matrix_tier"));
        SceneObject& window = AddRect(tier, "number").object();
        window.Add<LayoutElement>().SetPreferred(TIER_WINDOW);
        // Both numbers lie in this window, one above the other's place, and the clip hides the one
        // that is outside.
        window.Add<Clip>();
        view.tierValueText = MatrixLook::AddLine(window, 40, true, CENTER, {0, 0}, TIER_WINDOW);
        view.nextTierValueText = MatrixLook::AddLine(window, 40, true, CENTER, {0, 0}, TIER_WINDOW);

        view.currentBoostValueText = Look::AddFact(column, "w_boost_earned", "");
        // What only matters for refining goes into this column, so that ShowTier can hide all of
        // it with one switch.
        SceneObject& facts = *(view.refinementOnly = Look::AddColumn(column, "refinement", 10));
        view.resetBoostValueText = Look::AddFact(facts, "matrix_boost_after_refining", "");
        view.boostCurrentValueText = Look::AddFact(facts, "w_prediction_matrix_new_max", "");
        // The next ceiling belongs in the same row as the present one, so it is added to the
        // parent of the label that AddFact has returned.
        SceneObject& ceilings = *view.boostCurrentValueText->object().Parent();
        ceilings.Get<HorizontalLayout>()->SetSpacing(6);
        view.boostNextValueText = Look::AddPlain(ceilings, Look::TEXT_SIZE, Look::HIGHLIGHT, true);
        for (const auto& boost : {view.currentBoostValueText, view.resetBoostValueText, view.boostCurrentValueText,
                                  view.boostNextValueText})
            Look::RunAsRead(*boost);
        view.timeToMaximumText = Look::AddFact(facts, "w_time_to_max_boost", "");
        Look::AddLine(facts);
        EngineLook::Centered(Look::AddNote(facts, "matrix_refine_note"));
        view.pauseNote = EngineLook::Centered(Look::AddNote(facts, "matrix_refine_pauses")).object();

        SceneObject& suggestion = *(view.ruzizudedSuggestionRow = Look::AddRow(facts, "suggestion"));
        suggestion.Get<HorizontalLayout>()->SetAlignment(CENTER);
        Look::AddIcon(suggestion, EngineLook::SuggestionSign(), 20, Look::HIGHLIGHT);
        Look::AddNote(suggestion, "matrix_refine_suggested").SetColor(Look::HIGHLIGHT);
        // The note on the maximum is a child of the outer column, since it has to show just when
        // the refinement column is hidden.
        view.maximumStatusRow = EngineLook::Centered(Look::AddNote(column, "matrix_maximum_note")).object();
    });
    return column;
}

void Comparison::OnCreate() {
    // The duration is put into words here, so it has to be formatted again from the kept value
    // when the language changes.
    localization().OnLanguageChanged.Connect(this, [this] { RefreshLocalizedTime(); });
}

void Comparison::ShowTier(const Tier& tier, bool canRefine) {
    const PredictionMatrixPalette& palette = matrixPalette();
    // The unit is at the top of its tier in both cases, so prediction and levels are shown as
    // complete: as many levels done as there are segments.
    rings->Show({.showsPrediction = true,
                 .prediction = 1,
                 .predictionColor = palette.maxBoostPulseFrom,
                 .completed = tier.maximumLevel,
                 .segments = tier.maximumLevel,
                 .refinementColor = palette.maxBoostPulseFrom,
                 .trackColor = palette.maxBoostTrackColor,
                 .iconColor = palette.maxBoostIconColor,
                 .icon = tier.icon});
    tierValueText->SetText(std::to_string(tier.number));
    nextTierValueText->SetText(std::to_string(tier.number + 1));
    currentBoostValueText->SetText(FormatBoost(tier.boost));
    refinementOnly->SetActive(canRefine);
    maximumStatusRow->SetActive(!canRefine);
    // A view that has played its animation before would otherwise keep the next number in the
    // window.
    ShowRoll(0);
}

void Comparison::ConfigureMaximum(const Tier& tier) { ShowTier(tier, false); }

void Comparison::Configure(const Tier& tier, const Refinement& refinement) {
    ShowTier(tier, true);
    resetBoostValueText->SetText(FormatBoost(refinement.resetBoost));
    boostCurrentValueText->SetText(FormatBoost(refinement.maximumBoost) + " <sprite=7 tint=1>");
    boostNextValueText->SetText(FormatBoost(refinement.nextMaximumBoost));
    ruzizudedSuggestionRow->SetActive(refinement.isSuggested);
    pauseNote->SetActive(refinement.pausesAnother);
    // The value has to be stored before the call, which reads it from the member.
    timeToMaximum = refinement.timeToMaximum;
    RefreshLocalizedTime();
}

void Comparison::RefreshLocalizedTime() {
    timeToMaximumText->SetText(PredictionMatrixLocalization::FormatDuration(timeToMaximum));
}

void Comparison::MirrorCardRings(const PredictionMatrixCardPresentation* card) {
    // With null an earlier card is still followed.
    if (card) mirrored = card->rings.Get();
}

void Comparison::OnAfterFrame() {
    // This runs after each frame and so replaces whatever ShowTier or the animation has put into
    // the rings.
    if (mirrored) rings->Show(mirrored->State());
}

void Comparison::ShowRoll(float way) {
    // Both numbers move by the height of the window: at 0 they stand at 0 and -52, halfway at 26
    // and -26, and at 1 at 52 and 0.
    tierValueText->rect().SetAnchoredPosition({0, way * TIER_WINDOW.y});
    nextTierValueText->rect().SetAnchoredPosition({0, (way - 1) * TIER_WINDOW.y});
    // The old ceiling vanishes with the same progress as the numbers move, while the new one turns
    // from the highlight colour to white.
    boostCurrentValueText->SetColor(Look::NOTE.WithAlpha(1 - way));
    boostNextValueText->SetColor(Mix(Look::HIGHLIGHT, WHITE, way));
}

// The reference is taken by value because the routine goes on after its caller has returned; a
// reference to the caller's variable could dangle by then.
Routine Comparison::PlayRefinementAnimation(Ref<Comparison> view, Duration ringAnimationDuration) {
    constexpr Duration ROLL = 0.8_s, HOLD = 0.15_s;
    // The copy keeps the colours, the icon and the number of segments, so the rings are emptied
    // without changing their look.
    RingState empty = view->rings->State();
    empty.prediction = 0;
    empty.completed = 0;
    view->rings->Show(empty);
    Drive(*view, ROLL, [view](float t) { view->ShowRoll(glm::smoothstep(0.f, 1.f, t)); }).InRealTime();
    // The roll runs beside this wait, which is set by the longer of the two shows: rings of 1.5
    // seconds make it 1.65 in all, rings of 0.5 make it 0.95.
    co_await RealTime{std::max(ROLL, ringAnimationDuration) + HOLD};
}

}   // namespace game
