/*
 * Opens the two dialogs a unit can show about its tier, and carries out the refinement. Both are
 * built from the same comparison template: the maximum panel describes only the present tier,
 * while the refine panel adds a forecast of the next one and a second button. A press on that
 * button leads to Refine, which promotes the unit, starts its research and lets the panel play an
 * animation before it closes. Refine works on the panel that ShowRefinePanel has stored in
 * refinementPanel, so it depends on that call having come first.
 */
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/card/PredictionMatrixPromotionComparison.h"
#include "research/card/PredictionMatrixRankLevelDisplay.h"
#include "research/card/PredictionMatrixUnit.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixRecommendation.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

// What PredictionMatrixUnit asks and tells at the top of a tier.
namespace game {

using Comparison = PredictionMatrixPromotionComparison;
using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;

namespace {

// The name of the unit "ideas" is a singular in some languages.
std::string HeaderOf(const PredictionMatrixResearchDefinition& unit) {
    return unit.UnitType == PredictionMatrixUnitType::Ideas ? LocalizedUiText::Get("effect_idea_mult")
                                                            : unit.EffectDescription();
}

// Promotions count from zero and tiers from one, so a unit without promotions is shown as tier 1.
Comparison::Tier TierOf(const PredictionMatrixResearchDefinition& unit) {
    return {unit.GetTooltipIcon(), Manager::GetPromotionCount(unit.UnitType) + 1,
            Manager::GetMaximumLevel(unit.UnitType), Manager::GetCurrentMultiplier(unit.UnitType)};
}

Comparison::Refinement RefinementOf(const PredictionMatrixResearchDefinition& unit) {
    int next = Manager::GetPromotionCount(unit.UnitType) + 1, top = Manager::GetMaximumLevelForUnit(next);
    // The boost of a level in the next tier. TotalEffects enters with its multiplier of this
    // moment, so levels it may still gain are not foreseen.
    auto boostAt = [&](int level) {
        return Definitions::ApplyTotalEffectsMultiplier(
            unit.UnitType, unit.GetMultiplier(level, next),
            Definitions::GetCurrentBaseMultiplier(PredictionMatrixUnitType::TotalEffects));
    };
    // Adds up the work of the whole next tier. With top = 10 the loop takes levels 0 to 9, as
    // level 10 is the end and needs no more work. Speed and promotion are applied to the sum
    // afterwards.
    double work = 0;
    for (int level = 0; level < top; ++level) work += unit.GetResearchWorkSeconds(level, top);

    PredictionMatrixRecommendationSnapshot state;
    state.Capture();
    auto advice = PredictionMatrixRecommendation::EvaluateSuggestion(state);
    // The values are given by position, so they must keep the order of the fields in
    // Comparison::Refinement. The advice counts only if it is to refine this very unit; advice to
    // refine another gives false.
    return {boostAt(0),
            Manager::GetCurrentMultiplier(unit.UnitType),
            boostAt(top),
            Manager::GetPromotionAdjustedResearchDuration(work, research().SpeedOf(unit.UnitType), next),
            advice.Action == PredictionMatrixRecommendationAction::Refine && advice.Unit == unit.UnitType,
            research().ActiveResearch().has_value()};
}

// A panel with the comparison, and the button that closes it.
UIDecisionPanelParams ComparisonPanel(const char* dismissTerm) {
    // The dismiss button takes index 0, so a button that a caller adds comes at index 1.
    return {.buttonParams = {{.color = matrixPalette().dismissAction, .text = dismissTerm, .placeInRow = true}},
            .objParams = {{.made = Template::Find(Comparison::PATH)}},
            .pause = false,
            .dismissOnBackgroundTouch = true,
            .layoutSpacing = 0,
            .colorBodyBackground = matrixPalette().popupBackground};
}

// Expects a panel made from ComparisonPanel, as the result is dereferenced at once. Inactive parts
// are searched too, so the comparison need not be showing yet.
Comparison& ComparisonOn(const UIDecisionPanel& panel) {
    return *panel.content->GetInChildren<Comparison>(Inactive::Include);
}

}   // namespace

void PredictionMatrixUnit::ShowMaximumPanel() {
    UIDecisionPanelParams question = ComparisonPanel("w_close");
    // The callback holds the definition and not the card, so the words do not depend on how long
    // the card lives.
    MatrixLook::BindPanel(question, [unit = definition](auto& words) { words.headerText = HeaderOf(*unit); });
    const UIDecisionPanel* panel = ui().ShowDecisionPanel(question);
    if (!panel) return;
    ComparisonOn(*panel).ConfigureMaximum(TierOf(*definition));
    ComparisonOn(*panel).MirrorCardRings(cardPresentation.Get());
}

void PredictionMatrixUnit::ShowRefinePanel() {
    UIDecisionPanelParams question = ComparisonPanel("w_later");
    // Remembers the promotion count at opening. If the panel opened at 2 and the unit stands at 3
    // when the button is pressed, Refine only closes the panel. The Ref turns the press into
    // nothing once the card is gone.
    auto refine = [card = Ref(this), from = Manager::GetPromotionCount(UnitType())] {
        if (card) card->Refine(from);
    };
    question.buttonParams.push_back({.color = matrixPalette().primaryAction,
                                     .onButtonDown = refine,
                                     .placeInRow = true,
                                     .disableOnButtonDown = true});
    // This index, the text below and buttons[1] all rely on the refine button having been added
    // second.
    question.OKOptionIndex = 1;
    MatrixLook::BindPanel(question, [unit = definition](auto& words) {
        words.headerText = HeaderOf(*unit);
        words.buttonParams[1].text = fmt::format("{} {}", MatrixLook::REFINE_ICON,
                                                 LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_refine")));
    });
    refinementPanel = ui().ShowDecisionPanel(question);
    if (!refinementPanel) return;
    refinementPanel->buttons[1]->object().name = "w_refine";
    ComparisonOn(*refinementPanel).Configure(TierOf(*definition), RefinementOf(*definition));
    ComparisonOn(*refinementPanel).MirrorCardRings(cardPresentation.Get());
}

// The refinement is made at the press. Then the card shows the beginning of its next tier for as long as the panel
// plays, although research already goes on.
void PredictionMatrixUnit::Refine(int fromPromotion) {
    // A press during closing must not promote the unit, so this test comes before anything is
    // changed.
    if (refinementPanel->IsClosing()) return;
    // The count is compared first, and TryPromote is not even tried when the tier has changed
    // since the panel opened.
    if (Manager::GetPromotionCount(UnitType()) != fromPromotion || !research().TryPromote(UnitType()))
        return refinementPanel->ClosePanel();
    Start();
    showsNewTier = true;
    // The flag is cleared on dismissal, so the card's own state returns when the panel goes. An
    // inactive card needs no Refresh here, because OnEnable does it later.
    refinementPanel->onDismiss.Connect(this, [this] {
        showsNewTier = false;
        if (IsActive()) Refresh();
    });
    refinementPanel->CloseAfter(
        Comparison::PlayRefinementAnimation(ComparisonOn(*refinementPanel),
                                            PredictionMatrixRankLevelDisplay::RankUpAnimationDuration),
        {});
}

}   // namespace game
