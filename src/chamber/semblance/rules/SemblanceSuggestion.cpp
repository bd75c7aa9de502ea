#include "chamber/semblance/rules/SemblanceSuggestion.h"

#include "chamber/semblance/rules/SemblancePriorities.h"
#include "core/BigDoubleUtil.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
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

ItemInfo* Choose(const Choice& choice) {
    return SemblenceCalcOrder::Loaded()
        .config.Advisor()
        .GetPotentialPurchase({.anyCost = choice.anyPrice, .currency = choice.currency})
        .target;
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
    for (Choice& choice : state->choices) choice.anyPrice = !Calculator::isAscending;   // between two worlds one spends
    FindSuggestedItems();
}

void SemblenceSuggestion::Load() {
    for (Choice& choice : state->choices) choice.isDue = true;
    FindSuggestedItems();
}

void SemblenceSuggestion::OnItemBought(const ItemInfo& item) {
    // The world that goes on behind the open engine changes which garden is the best to improve.
    if (item.category != CategoryType::ASCENSION && GameController::currentViewID != GameViewID::ASCENSION) return;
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

Cry SemblenceSuggestion::BankAfterReboot() {
    using enum AscensionCanisters::Type;
    Cry bank = Calculator::bank();
    bank.d += BigDoubleUtil::Downcast(AscensionCanisters::BitsOnReboot(Entropy));
    bank.g += BigDoubleUtil::Downcast(AscensionCanisters::BitsOnReboot(Idea));
    return bank;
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
