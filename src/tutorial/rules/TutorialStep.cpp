#include "tutorial/rules/TutorialStep.h"

#include "core/GameController.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"

namespace game {

using enum TutorialAction;

namespace {

bool IsOwned(const TutorialOjective& wanted) {
    const ItemInfo& item = *wanted.item;
    return item.owned() >= wanted.reqAmt && (!wanted.reqRank || item.currentLevelReached >= *wanted.reqRank) &&
           (!wanted.reqDVar3 || item.dVar3 >= *wanted.reqDVar3);
}

bool IsCollected(TutorialOjective& wanted) {
    if (!primaryMissions()) return false;
    std::vector<MissionsV2::Mission*> missions = primaryMissions()->Unit().AllMissions();
    if (size_t(wanted.missionIndex) < missions.size()) return missions[size_t(wanted.missionIndex)]->collected;
    if (!std::exchange(wanted.isReported, true))
        engine::LogError("Failed to complete tutorial step. Mission index does not exist");
    return false;
}

bool Holds(TutorialOjective& wanted, const ItemInfo* selected) {
    if (wanted.type == TutorialObjectiveType::ItemInfoObj) return IsOwned(wanted);
    switch (wanted.tutAction) {
        case SwitchGameViewToTree: return GameController::currentViewID == GameViewID::TREE;
        case SwitchGameViewToGardenEarth: return GameController::currentViewID == GameViewID::EARTH;
        case SwitchGameViewToAscension: return GameController::currentViewID == GameViewID::ASCENSION;
        case WaitForBeyondRankUpLootboxCS:
        case ClosePopup: return wanted.hasHappened;
        case FocusOnItem: return TuningSwitches::isFullRunOn || (selected && wanted.item == selected->type);
        case EarnEnoughCurrencyForItem: return Calculator::CanPlayerAffordItem(*wanted.item);
        case CompleteMission: return IsCollected(wanted);
        case Null:
        case SwitchGameViewToGarden:
        case OpenSidePanel: return false;
    }
    return false;
}

bool CanTapsEarn(const Cry& price) {
    return price.c == 0 && price.d == 0 && price.e == 0 && price.g == 0 && price.h == 0;
}

}   // namespace

bool TutorialOjective::CheckIfObjectiveComplete(const ItemInfo* selected) {
    return complete = complete || Holds(*this, selected);
}

bool TutorialOjective::CanBeMet() const {
    return type == TutorialObjectiveType::ItemInfoObj ||
           (tutAction != Null && tutAction != SwitchGameViewToGarden && tutAction != OpenSidePanel);
}

// The names of the currencies are older than their slots: here the dinosaurs' stands for metabits.
void TutorialCurrency::Give() const {
    double amount = priceOf ? Cry::SelectSingle((*priceOf)->cost()).value.ToDouble() : amt;
    switch (currency) {
        case CurrencyType::ZEZ: return Calculator::GivePayment(Cry::MakeA(amount));
        case CurrencyType::IDEA: return Calculator::GivePayment(Cry::MakeB(amount));
        case CurrencyType::PREMIUM: return Calculator::GivePayment(Cry::MakeC(amount));
        case CurrencyType::DINO: return Calculator::GivePayment(Cry::MakeD(amount));
        case CurrencyType::SCI:
            return Calculator::GivePayment(Cry::MakeE(std::max(amount - Calculator::bank().e, 0.0)));
        case CurrencyType::LOGIT: return Calculator::GivePayment(Cry::MakeF(amount));
        default: return;
    }
}

void TutorialStep::Initialize() {
    for (TutorialOjective& objective : objectives) objective.InitializeObjective();
    for (const TutorialCurrency& gift : settings.starterCurrency) gift.Give();
    // The tutorial's flag is saved already: a player who lost the gift would never get it again.
    if (!settings.starterCurrency.empty()) SaveSystem::QueueSaveAtEndOfFrame();
}

bool TutorialStep::IsTutorialStepComplete(const ItemInfo* selected) {
    return std::ranges::all_of(
        objectives, [&](TutorialOjective& objective) { return objective.CheckIfObjectiveComplete(selected); });
}

void TutorialStep::MarkAllComplete() {
    for (TutorialOjective& objective : objectives) objective.complete = true;
}

void TutorialStep::Tell(TutorialAction happened) {
    for (TutorialOjective& objective : objectives) objective.hasHappened |= objective.tutAction == happened;
}

bool TutorialStep::WaitsFor(TutorialAction action, std::string_view itemId) const {
    return std::ranges::any_of(objectives, [&](const TutorialOjective& objective) {
        return objective.tutAction == action && objective.item == itemId;
    });
}

const ItemInfo* TutorialStep::AwaitedPurchase() const {
    for (const TutorialOjective& objective : objectives) {
        if (objective.complete) continue;
        if (objective.tutAction == EarnEnoughCurrencyForItem) return &*objective.item;
        if (objective.type != TutorialObjectiveType::ItemInfoObj || IsOwned(objective)) continue;
        CategoryType category = objective.item->category;
        if (category != CategoryType::STAT && category != CategoryType::ACHIEVEMENT) return &*objective.item;
    }
    return nullptr;
}

bool TutorialStep::IsStranded() const {
    const ItemInfo* item = AwaitedPurchase();
    return item && !CanTapsEarn(item->cost()) && !Calculator::CanPlayerAffordItem(*item);
}

std::set<TutorialLock> TutorialStep::Locks() const {
    if (IsStranded()) return {};
    std::set<TutorialLock> locks = settings.locks;
    if (AwaitedPurchase()) {
        locks.erase(TutorialLock::Tap);
        locks.erase(TutorialLock::Nodes);
    }
    return locks;
}

}   // namespace game
