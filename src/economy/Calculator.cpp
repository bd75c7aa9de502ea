#include "economy/Calculator.h"

#include "game/GameScene.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

struct State {
    Cry bank;
    int purchaseOrder = 1;
};
State state;

double EnhancementFactor(double perLevel, int lvlOffset) {
    return GameScene::IsEventScene() ? std::pow(perLevel, "stat_enhancement_level"_item->owned() - 1 + lvlOffset) : 1;
}

}   // namespace

void Calculator::CallOnUpdate() { OnUpdate.Raise(); }

const Cry& Calculator::bank() { return state.bank; }
void Calculator::SetBank(Cry value) {
    value.CheckMin(0);
    state.bank = value;
}
void Calculator::RestoreBank(const Cry& saved) { state.bank = saved; }
Cry Calculator::IncomePerSecond() {
    Cry income;
    for (auto& [id, item] : ItemInfo::items()) income += item->incomeRate();
    return income;
}
Cry Calculator::CalculateAddedIncome(double time, bool) { return IncomePerSecond() * time; }
Cry Calculator::CalculateAddedProgIncome(double, bool) { return {}; }
Cry Calculator::AdvanceProgressBarSystem(double, bool, bool, bool, bool) { return {}; }

int Calculator::purchaseOrder() { return state.purchaseOrder; }
void Calculator::SetPurchaseOrder(int amount) {
    state.purchaseOrder = amount;
    OnUpdate.Raise();
}

double Calculator::CalculateBadgeBonus() { return 1; }
double Calculator::CalculateEnhancementEffect(int lvlOffset) { return EnhancementFactor(2, lvlOffset); }
double Calculator::CalculateEnhancementMult(int lvlOffset) { return EnhancementFactor(4, lvlOffset); }

Cry Calculator::GetStackableRiduviCost(const ItemInfo& item) {
    Cry cost = item.baseCost;
    if (cost.c <= 0) return cost;
    cost.c += item.scienceStartSlot * item.owned();
    // Upgrades of these kinds never cost more than 30.
    using enum EffectMetaType;
    constexpr std::array CAPPED = {ENTROPY_BITS_MULT, ENTROPY_LAND_MULT, IDEA_BITS_MULT, IDEA_FUTURE_MULT};
    bool isCapped = !item.effects.empty() && std::ranges::count(CAPPED, item.effects[0].type) > 0;
    if (isCapped) cost.c = std::min(cost.c, 30.0);
    return cost;
}

ItemInfo& Calculator::GetItemFromFactoryStatID(std::string_view factoryStatID) {
    for (const auto& [id, statistic] : ItemDefs::FactoryStatIDs()) {
        if (statistic == factoryStatID) return ItemInfo::FindItem(id);
    }
    return ItemInfo::FindItem("");
}

bool Calculator::HasPrestigedMainSim() { return "stat_ascend"_item->OwnsAnyAmountOf(); }

}   // namespace game
