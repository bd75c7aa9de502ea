#include "economy/PriceSets.h"

#include "core/GameScene.h"
#include "core/ParseNumbers.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "items/ItemRows.h"
#include "save/SavedValue.h"

namespace game {

namespace {

using enum PriceSets::PricingSet;

PriceSets::PricingSet chosen = DEFAULT;

// The tree's own prices for any other name.
PriceSets::PricingSet SetNamed(std::string_view name) {
    return name == engine::NameOf(TEST_A) ? TEST_A : name == engine::NameOf(TEST_B) ? TEST_B : DEFAULT;
}

// The save keeps the choice by its name.
class SavedChoice : public SavedValueBase {
public:
    SavedChoice() : SavedValueBase("pricingSet") {}

private:
    void Read(const std::string* text) override {
        // A save that has no choice leaves the server's.
        if (text) PriceSets::Choose(SetNamed(*text));
    }
    std::string Write() const override { return std::string(engine::NameOf(chosen)); }
};
SavedChoice savedChoice;

// What a set may change of an item, as the tree has it.
struct TreePrices {
    engine::Ref<ItemInfo> item;
    Cry cost, income;
    double strength;   // of its first effect

    void PutBack() const {
        if (!item) return;
        item->baseCost = cost;
        item->baseIncomeRate = income;
        if (!item->effects.empty()) item->effects[0].production = strength;
    }
};
std::vector<TreePrices> replaced;

void Replace(ItemInfo& item, const ItemDefinition& row) {
    replaced.push_back(
        {&item, item.baseCost, item.baseIncomeRate, item.effects.empty() ? 0 : item.effects[0].production});
    if (!row.baseCost.IsZero()) item.baseCost = row.baseCost;
    if (!row.baseIncomeRate.IsZero()) item.baseIncomeRate = row.baseIncomeRate;
    // A set gives strengths in single precision only.
    if (!row.effects.empty() && !item.effects.empty()) item.effects[0].production = float(row.effects[0].production);
}

}   // namespace

PriceSets::PricingSet PriceSets::GetSet() { return chosen; }

// The other simulations lack these items. The main one takes the prices when it starts.
void PriceSets::Choose(PricingSet set) {
    if (std::exchange(chosen, set) != set && GameScene::IsMainSim()) ImportNewPrices();
}

void PriceSets::UpdateFromRemote(std::string_view value) {
    std::optional<int> number = Tarn::Util::StringUtil::TryParseIntInvariant(value);
    if (number && *number >= 0 && !engine::NameOf(PricingSet(*number)).empty()) Choose(PricingSet(*number));
}

void PriceSets::ImportNewPrices() {
    for (const TreePrices& prices : replaced) prices.PutBack();
    replaced.clear();
    if (chosen != DEFAULT) {
        const char* file = chosen == TEST_A ? "economy/prices_a.txt" : "economy/prices_b.txt";
        engine::LogInfo("[Prices] IMPORTING FROM... {}", file);
        for (const ItemDefinition& row : LoadedItemRows(file)) {
            if (ItemInfo* item = ItemInfo::FindItemOrNull(row.type)) Replace(*item, row);
            else
                engine::LogWarning("[Prices] {} has a price for {}, which is no item here; it is left out", file,
                                   row.type);
        }
    }
    upgradeStats().MarkStale();
    Calculator::CallOnUpdate();
}

}   // namespace game
