/*
 * Overwrites the loaded items in place with the rows of one of two tables, then has dependent
 * values worked out anew.
 */
#include "online/rules/live/TreeTests.h"

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "items/ItemRows.h"

namespace game {

void TreeTests::Init(std::string_view forceTest) {
    if (forceTest != "A" && forceTest != "B") return;
    for (const ItemDefinition& row : LoadedItemRows(forceTest == "A" ? "service/tree_a.txt" : "service/tree_b.txt")) {
        ItemInfo* item = ItemInfo::FindItemOrNull(row.type);
        // Rows for unknown items are skipped.
        if (!item) continue;
        item->category = row.category;
        item->baseCost = row.baseCost;
        item->baseIncomeRate = row.baseIncomeRate;
        item->effects = row.effects;
        item->required = row.required;
    }
    // Must follow the loop and precede the calculator, which would otherwise meet outdated caches.
    ItemInfo::InvalidateCaches();
    Calculator::CallOnUpdate();
}

}   // namespace game
