#include "chamber/semblance/rules/SemblanceSuggestion.h"

#include "chamber/semblance/rules/SemblancePriorities.h"
#include "economy/Garden.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemInfo.h"
#include "prestige/rules/AscensionCanisters.h"

using namespace engine;

namespace game {

namespace {

struct Choice {
    CurrencyType currency;
    Ref<ItemInfo> item{};
    bool anyPrice = true, isDue = true;
};
struct State {
    std::array<Choice, 2> choices{{{CurrencyType::IDEABIT}, {CurrencyType::ENTROPYBIT}}};
    std::optional<double> debounceEndTime;
};
Lasting<State> state;

bool IsUseful(const ItemInfo& item) {
    constexpr double HARDLY_ANYTHING = 0.01;
    std::optional<Garden> garden = GardenImprovedBy(item);
    bool isIdle = garden && LastingShareOf(*garden).value_or(1) < HARDLY_ANYTHING;
    return !isIdle && !upgradeStats().BringsNothingYet(item);
}

bool IsInReach(const ItemInfo& item) {
    return Calculator::CanPlayerAffordItem(item) ||
           (!Calculator::isAscending && Calculator::CanPlayerAffordPriceAfterReboot(item.cost()));
}

// An upgrade that would bring nothing is suggested only while nothing useful is in reach. Without any suggestion, no
// reboot would be advised.
ItemInfo* Choose(const Choice& choice) {
    RealityEngineAdvisor advisor = SemblenceCalcOrder::Loaded().config.Advisor();
    RealityEngineAdvisor::Question question{.anyCost = choice.anyPrice, .currency = choice.currency};
    ItemInfo* best = advisor.GetPotentialPurchase(question).target;
    if (!best || IsUseful(*best)) return best;
    question.filter = IsUseful;
    ItemInfo* useful = advisor.GetPotentialPurchase(question).target;
    return useful && IsInReach(*useful) ? useful : best;
}

void FindSuggestedItem(Choice& choice) {
    choice.item = Choose(choice);
    if (!choice.item && !std::exchange(choice.anyPrice, true)) choice.item = Choose(choice);
    choice.isDue = false;
}

}   // namespace

ItemInfo* SemblenceSuggestion::For(CurrencyType currency) {
    auto choice = std::ranges::find(state->choices, currency, &Choice::currency);
    return choice == state->choices.end() ? nullptr : choice->item.Get();
}

void SemblenceSuggestion::Init() {
    state = State();
    FindSuggestedItems();
}

void SemblenceSuggestion::Load() {
    for (Choice& choice : state->choices) choice.isDue = true;
    FindSuggestedItems();
}

void SemblenceSuggestion::OnItemBought(const ItemInfo& item) {
    if (item.category != CategoryType::ASCENSION) return;
    for (Choice& choice : state->choices) {
        if (choice.item.Get() == &item) choice.anyPrice = false;
        // If there was nothing to suggest, this purchase may have opened something.
        choice.isDue |= !choice.anyPrice || !choice.item;
    }
    state->debounceEndTime = clocks().RealTime() + DEBOUNCE;
}

void SemblenceSuggestion::Step() {
    if (state->debounceEndTime && clocks().RealTime() >= *state->debounceEndTime) FindSuggestedItems();
}

void SemblenceSuggestion::FindSuggestedItems() {
    state->debounceEndTime.reset();
    bool hasChosen = false;
    for (Choice& choice : state->choices) {
        bool isOpen = choice.currency != CurrencyType::IDEABIT || AscensionCanisters::IsIdeaBitsUnlocked();
        if (!choice.isDue || !isOpen) continue;
        FindSuggestedItem(choice);
        hasChosen = true;
    }
    if (hasChosen) OnChosen.Raise();
}

}   // namespace game
