/*
 * Sorts out which items a fresh start spares, and clears an item's run state and the bank.
 */
#include "simulations/rules/Restart.h"

#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

bool IsSparedByReset(const ItemInfo& item) {
    using enum CategoryType;
    return item.type == "a_nano"_id || ItemDefs::IsMetaVar(item) || item.category == ACHIEVEMENT ||
           item.category == STAT || item.category == STORE;
}

void ResetRunState(ItemInfo& item) {
    item.dVar4 = 0;
    item.running = item.didShowCutscene = false;
    item.currentLevelReached = item.maxLevelReached = 0;
}

void KeepOnlyVaradodiz() {
    Calculator::SetBank(Cry::MakeC(Calculator::bank().c));
    // Drops the pending income as a whole; nothing of it is paid into the bank first.
    TimeManager::instance().currentKeys().pendingIncome.reset();
}

}   // namespace game
