#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AutomationManager.h"

namespace game {

using enum CategoryType;

namespace {

constexpr Cry NOBODY_CAN_PAY = Cry::MakeA(1e300);

// Null for an item without a second requirement.
const Req* SecondRequirement(const ItemInfo& item) {
    return item.required.size() > 1 && !item.required[1].id.empty() ? &item.required[1] : nullptr;
}

bool KeepsAutomationOut(const Req& req) {
    constexpr std::string_view CLOSED[] = {"tech_eiffel"_id, "tech_wright"_id, "tech_hadron"_id, "item_arthropods"_id};
    return std::ranges::count(CLOSED, req.id) > 0 ||
           (req.id == "stat_total_player_level"_id && req.need > ItemInfo::GetSimLevel());
}

}   // namespace

void AutomationManager::TurnAutomationBuyModeOnOff(bool isOn) {
    isAutomationBuyModeOn = isOn && CanNanobotsBuyNodes();
    OnAutomationBuyModeChanged.Raise(isAutomationBuyModeOn);
}

bool AutomationManager::IsAutomationUnlocked() { return Calculator::HasReachedSingularityTwice(); }

void AutomationManager::UnlockAutomationInitially() { "item_sun"_item->automationLevel = 1; }

Cry AutomationManager::GetCost(const ItemInfo& item) {
    if (item.type == "item_shark"_id) return Cry::MakeA(1e50);
    Cry price = item.cost();
    if (price.a > 0 || price.b > 0)
        return item.baseCost * BigNumber(1, (price.a > 0 ? 30 : 35) + 3 * int64_t(item.automationLevel));
    // A trophy without a price goes by the price of the item that earns it.
    const Req* earnedWith = item.category == TROPHY ? SecondRequirement(item) : nullptr;
    return earnedWith ? GetCost(ItemInfo::FindItem(earnedWith->id)) * 1e10 : NOBODY_CAN_PAY;
}

// The player must have more than its first currency asks for, and enough of any other.
bool AutomationManager::CanPlayerAffordAutomation(const ItemInfo& item) {
    const Cry price = GetCost(item), &bank = Calculator::bank();
    return (price.a > 0 ? bank.a > price.a : price.b > 0 && bank.b > price.b) && bank >= price;
}

bool AutomationManager::Automation_IsItemAtMaxAutomationLevel(const ItemInfo& item) {
    bool hasOneLevel = item.category == RESEARCH || item.category == RESEARCH_TECH || item.category == TROPHY;
    return item.automationLevel >= (hasOneLevel ? 1 : maxGeneratorAutomationLevel);
}

bool AutomationManager::IsAvailableForPurchase(const ItemInfo& item) {
    if (!item.IsGenerator() && Automation_IsItemAtMaxAutomationLevel(item)) return false;
    if (const Req* second = SecondRequirement(item); second && KeepsAutomationOut(*second)) return false;
    if (item.type == "item_earth"_id) return true;
    if (item.category == TROPHY && item.required.size() != 1) {
        const ItemInfo* earnedWith = item.required.size() == 2 ? item.required[1].GetMatchedId() : nullptr;
        return earnedWith && earnedWith->cost().a > 0 && earnedWith->cost().b > 0;
    }
    const ItemInfo* before = item.required.empty() ? nullptr : item.required[0].GetMatchedId();
    return before && before->isAutomated();
}

bool AutomationManager::IsItemShownOnTree(const ItemInfo& item) {
    return item.isAutomated() || IsAvailableForPurchase(item);
}

bool AutomationManager::IsPurchasable(const ItemInfo& item) {
    return !item.locked() && IsAvailableForPurchase(item) && !Automation_IsItemAtMaxAutomationLevel(item) &&
           CanPlayerAffordAutomation(item);
}

bool AutomationManager::BuyAutomation(ItemInfo& item) {
    if (Automation_IsItemAtMaxAutomationLevel(item) || !CanPlayerAffordAutomation(item)) return false;
    Calculator::SetBank(Calculator::bank() - GetCost(item));
    ++item.automationLevel;
    OnAutomationBought.Raise(item);
    return true;
}

bool AutomationManager::IsItemPrimaryMainSim(const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation && item.category != ASCENSION;
}

// What costs ideas comes before what costs entropy, and a new generator that can be paid moves up.
double AutomationManager::GetAutomationSort(const ItemInfo& item) {
    constexpr double A_GROUP = 1e6;
    if (item.automationLevel >= maxGeneratorAutomationLevel) return std::numeric_limits<double>::max();
    auto rank = [](const BigNumber& amount) { return amount.Mantissa() + 100 * double(amount.Exponent()); };
    const Cry price = GetCost(item), &bank = Calculator::bank();
    double key = price.b > 0 ? rank(price.b) : rank(price.a) + A_GROUP;
    bool canBePaid = (price.a > 0 && price.a <= bank.a) || (price.b > 0 && price.b <= bank.b);
    return item.IsGenerator() && !item.OwnsAnyAmountOf() && canBePaid ? key - A_GROUP : key;
}

ItemInfo& AutomationManager::GetHighestAutomatedGameObjectOnTree() {
    ItemInfo* highest = nullptr;
    for (const auto& [id, item] : ItemInfo::items()) {
        if (!item->isAutomated() || !IsAvailableForPurchase(*item) || item->lifeTile == nullptr) continue;
        if (!highest || item->position.y > highest->position.y) highest = item;
    }
    return highest ? *highest : *"item_sun"_item;
}

}   // namespace game
