/*
 * Connects a unit's card or row with the research: presses go to the research or open a panel, and
 * its state comes back as texts, rings and countdowns. Refresh reads the whole state into members,
 * and RefreshProgress uses them for the part that moves while a prediction runs. OnFrame chooses
 * between the two, so the costlier reading is done when something has changed. While showsNewTier
 * is set, both are held back there and the card keeps its look.
 */
#include "research/card/PredictionMatrixUnit.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/card/PredictionMatrixRankLevelDisplay.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixReminder.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/views/GameViewAscension.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using Manager = PredictionMatrixResearchManager;

static std::string LevelsLeft(int levels, bool canRefine) {
    // One level has a text of its own, without a number to fill in.
    if (levels == 1)
        return LocalizedUiText::Get(canRefine ? "matrix_level_until_refinement" : "matrix_level_until_max");
    return LocalizedUiText::Format(canRefine ? "matrix_levels_until_refinement" : "matrix_levels_until_max", levels);
}

PredictionMatrixUnit& PredictionMatrixUnit::AddTo(SceneObject& parent, PredictionMatrixUnitType unit, Form form) {
    BuildScope building;
    // The definition is used without a check, so the unit has to be one that TryGet knows.
    const auto* definition = PredictionMatrixResearchDefinitions::TryGet(unit);
    return AddRect(parent, definition->ItemId).object().Add<PredictionMatrixUnit>([&](PredictionMatrixUnit& card) {
        card.definition = definition;
        card.Build(form);
    });
}

void PredictionMatrixUnit::OnCreate() {
    Manager::ResearchStateChanged.Connect(this, [this] {
        // An inactive card skips the news and keeps its old values until its next Refresh.
        if (IsActive()) Refresh();
    });
}

// -- What the unit is good for

EffectMetaType PredictionMatrixUnit::BoostType() const {
    // The first effect of the item counts as its boost; at() throws if the item has none.
    return ItemInfo::FindItem(definition->ItemId).effects.at(0).type;
}

PredictionMatrixUpgradeType PredictionMatrixUnit::UpgradeTypeOf(EffectMetaType boost) {
    using enum EffectMetaType;
    using Type = PredictionMatrixUpgradeType;
    // Several effects share a type, since the bits, the plain and the combined multipliers of a
    // resource are one upgrade to the player.
    switch (boost) {
        case ENTROPY_BITS_MULT:
        case ENTROPY_MULT:
        case ENTROPY_AND_ENTROPY_CANISTER_MULT: return Type::Entropy;
        case IDEA_BITS_MULT:
        case IDEA_MULT:
        case IDEA_AND_IDEABIT_MULT: return Type::Ideas;
        case SIMULATION_SPEED: return Type::SimulationSpeed;
        case PREDICTION_MATRIX_RESEARCH_SPEED: return Type::ResearchSpeed;
        case PREDICTION_MATRIX_TOTAL_EFFECTS: return Type::TotalEffects;
        case ENTROBIT_AND_IDEABIT_MULT: return Type::CompilerOutput;
        case CHRONOS_ENTROPY_METABIT_POWER: return Type::EntropyMetabitChambers;
        case CHRONOS_IDEA_KNOWLEDGE_POWER: return Type::IdeaKnowledgeChambers;
        // An effect without a case is logged and counted as Entropy, so a new one needs a case
        // here.
        default: LogWarning("No Prediction Matrix upgrade type is mapped for {}.", NameOf(boost)); return Type::Entropy;
    }
}

// -- Presses

bool PredictionMatrixUnit::BeginResearch() {
    // One press opens one panel: further ones do nothing until it closes.
    if (refinementPanel && !refinementPanel->IsClosing()) return false;
    // This comes before the checks below, so that they judge the state after it and not an older
    // one.
    research().SynchronizeTickResearch();
    if (Manager::IsPromotionReady(UnitType())) {
        ShowRefinePanel();
        return true;
    }
    if (Manager::IsPermanentlyMaxed(UnitType())) {
        ShowMaximumPanel();
        return false;
    }
    // The same press stops a unit that is running and starts one that isn't. The result is true if
    // either has worked, or if the panel for refining was opened above.
    return CancelResearch() || Start();
}

void PredictionMatrixUnit::OnButton_SetResearch() {
    BeginResearch();
    // A tall window has no room for a card above the open panel.
    if (UIManager::Detect_IsLandscape()) GameViewAscension::SetCurrentInfo(Manager::GetItemInfo(UnitType()));
}

bool PredictionMatrixUnit::CancelResearch() {
    // The comparison comes first, so a press on this unit never cancels the research of another.
    return research().ActiveResearch() == UnitType() && research().CancelResearch();
}

// A player who starts a unit knows how the matrix stands, so its reminders are done with. If the unit is complete at
// once, that is news, and they stay.
bool PredictionMatrixUnit::Start() {
    if (!research().TryStartResearch(UnitType())) return false;
    if (research().ActiveResearch()) PredictionMatrixReminder::AcknowledgeCurrentReminders();
    return true;
}

// -- Refreshing the card

void PredictionMatrixUnit::Refresh() {
    if (showsNewTier) return;
    PredictionMatrixUnitType unit = UnitType();
    texts.Update();
    level = Manager::GetLevel(unit);
    maximumLevel = Manager::GetMaximumLevel(unit);
    promotion = Manager::GetPromotionCount(unit);
    isPromotionReady = Manager::IsPromotionReady(unit);
    isMaxed = Manager::IsPermanentlyMaxed(unit);
    // A unit at its maximum level doesn't count as focused, even if it is still the active one.
    isFocused = research().ActiveResearch() == unit && level < maximumLevel;
    // The estimate is made here and kept, so RefreshCountdowns only has to add the time that
    // remains.
    futurePredictionTime = research().GetEstimatedTimeToMaximum(unit, {});
    // This lets the next RefreshCountdowns through at once, so the countdowns don't lag behind the
    // new state by up to a quarter of a second.
    nextCountdownRefresh = 0;

    descriptionText->SetText(definition->GetPromotedDisplayName(promotion));
    // Tiers are counted from 1 and promotions from 0: a unit promoted twice shows 3.
    rankLevelDisplay->SetValues(promotion + 1, level, maximumLevel);
    rankLevelDisplay->SetCurrentLevelProgress(float(level) / float(maximumLevel));
    levelsUntilPromotionText->SetText(isMaxed ? LocalizedUiText::Get("w_maxed")
                                              : LevelsLeft(maximumLevel - level, Manager::CanPromote(unit)));
    if (researchButtonText) {
        // The order matters: a maxed unit or one ready for promotion says so before anything about
        // running, and an idle one leaves the text empty.
        researchButtonText->SetText(isMaxed ? LocalizedUiText::Get("w_maxed")
                                    : isPromotionReady
                                        ? LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_max_boost"))
                                    : isFocused ? LocalizedUiText::Get("matrix_predicting")
                                                : "");
    }
    RefreshMultiplier();
    RefreshProgress();
}

// A multiplier that has grown counts up to its new value.
void PredictionMatrixUnit::RefreshMultiplier() {
    double multiplier = Manager::GetCurrentMultiplier(UnitType());
    std::optional<double> before = std::exchange(lastMultiplier, multiplier);
    if (before && multiplier > *before) {
        // The count starts from what is on the screen, not from the last target: if a count from 2
        // to 3 is at 2.6 when the value becomes 4, it goes on from 2.6.
        auto count = [this, multiplier, from = shownMultiplier](float t) {
            ShowMultiplier(std::lerp(from, multiplier, double(t)));
        };
        countUp = Drive(*multiplierText, 0.3_s, count).Ease(OutQuad).InRealTime();
    } else if (before != multiplier || !countUp.IsRunning()) {
        countUp.Cancel();
        ShowMultiplier(multiplier);
    }
}

void PredictionMatrixUnit::ShowMultiplier(double multiplier) {
    // The value in between is kept for the next count to start from.
    shownMultiplier = multiplier;
    multiplierText->SetText(PredictionMatrixLocalization::FormatMultiplier(multiplier));
}

void PredictionMatrixUnit::OnFrame() {
    button->SetInteractable(research().IsReady());
    if (showsNewTier) return;
    if (texts.PeekHasChanged()) Refresh();
    else if (isFocused || !cardPresentation) RefreshProgress();
}

void PredictionMatrixUnit::RefreshProgress() {
    bool isAtMaximum = isPromotionReady || isMaxed;
    // At the maximum no prediction of this unit is under way, so the ring is shown full instead of
    // asking for progress.
    float progress = isAtMaximum ? 1 : research().GetProgress(UnitType());
    if (!cardPresentation) return ShowRow(progress);
    cardPresentation->SetState(isAtMaximum, isFocused, isPromotionReady);
    cardPresentation->SetProgress(progress, level, maximumLevel);
    // Without a unit no picture of a prediction is asked for, so it goes with the research that it
    // belongs to.
    cardPresentation->SetPredictionImage(isFocused ? std::optional(UnitType()) : std::nullopt, progress, level,
                                         promotion);
    if (!isAtMaximum) RefreshCountdowns();
}

void PredictionMatrixUnit::RefreshCountdowns() {
    constexpr double INTERVAL = 0.25;
    if (clocks().RealTime() < nextCountdownRefresh) return;
    // The progress may move in each frame, but the countdown texts are renewed at most four times
    // a second.
    nextCountdownRefresh = clocks().RealTime() + INTERVAL;
    Duration remaining = research().GetRemainingTime(UnitType());
    // The second countdown adds the kept estimate to the running prediction: 40 seconds left and
    // an estimate of 300 give 340.
    cardPresentation->SetCountdowns(remaining, remaining + futurePredictionTime);
}

}   // namespace game
