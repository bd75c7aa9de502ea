/*
 * Works out which modules of a page can be had, remembers which of them were seen, and buys them.
 * Available() filters the open rows, and IsAvailable, Unseen and the badge count build on its
 * result, which is made anew on each call. Seen marks lie in the saved states under the page's
 * prefix plus the item's id, so the two pages keep theirs apart.
 */
#include "stores/rules/ModuleShelf.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace game {

std::span<const StoreTable::ModuleRow> ModuleShelf::Rows() const {
    if (!GameScene::IsMainSim()) return {};
    return StoreTable::Loaded().shelves.at(TabId);
}

bool ModuleShelf::IsRowOpen(const StoreTable::ModuleRow& row) {
    return "primary_lock_level"_item->OwnedInt() >= row.lockLevel;
}

bool ModuleShelf::IsLocked(const ItemInfo& module) {
    // An owned module is never locked, whatever it requires. Neither is one with no requirements,
    // since all_of holds for an empty list.
    return !module.OwnsAnyAmountOf() && !std::ranges::all_of(module.required, &Req::OpensLock);
}

bool ModuleShelf::IsMaxed(const ItemInfo& module) { return module.CalcHowManyMoreCouldEverBeBought() == 0; }

double ModuleShelf::BonusOf(const ItemInfo& stackable) {
    // Reads the number behind the last underscore, so an id ending in "_25" passes 25. Without an
    // underscore rfind gives npos, adding 1 wraps to 0, and atoi reads from the start of the id.
    return Calculator::RiduviStackBonus(std::atoi(stackable.type.c_str() + stackable.type.rfind('_') + 1));
}

std::vector<ItemInfo*> ModuleShelf::Available() const {
    std::vector<ItemInfo*> available;
    for (const StoreTable::ModuleRow& row : Rows()) {
        if (!IsRowOpen(row)) continue;
        for (const StoreTable::Module& entry : row.modules) {
            ItemInfo* module = ItemInfo::FindItemOrNull(entry.id);
            // An id of the table without an item is passed over. A stackable module leaves this
            // list with its first step, though Buy still sells more of it.
            if (module && !module->OwnsAnyAmountOf() && !IsLocked(*module) && !tempItems.contains(entry.id))
                available.push_back(module);
        }
    }
    return available;
}

bool ModuleShelf::IsAvailable(const ItemInfo& module) const { return std::ranges::count(Available(), &module) > 0; }

bool ModuleShelf::HasSeen(const std::string& itemId) const {
    // A missing flag and a flag of zero both mean unseen.
    const int32_t* flag = SaveSystem::statesDictionary().Find(SeenStatePrefix + itemId);
    return flag && *flag != 0;
}

void ModuleShelf::MarkSeen(const std::string& itemId) const {
    SaveSystem::statesDictionary().Set(SeenStatePrefix + itemId, 1);
    SaveSystem::QueueSave();
}

std::vector<ItemInfo*> ModuleShelf::Unseen() const {
    std::vector<ItemInfo*> unseen = Available();
    std::erase_if(unseen, [this](const ItemInfo* module) { return HasSeen(module->type); });
    return unseen;
}

void ModuleShelf::MarkAvailableSeen() const {
    // Unseen() returns a list of its own, so marking inside the loop doesn't disturb it.
    for (const ItemInfo* module : Unseen()) MarkSeen(module->type);
}

int ModuleShelf::GetCount(BadgeCountMode mode) const {
    if (mode == BadgeCountMode::Unseen) return int(Unseen().size());
    return int(std::ranges::count_if(Available(), [&](const ItemInfo* module) {
        return mode == BadgeCountMode::AllUnlocked || Calculator::CanPlayerAffordItem(*module);
    }));
}

bool ModuleShelf::Buy(ItemInfo& module) const {
    if (IsLocked(module) || IsMaxed(module) || tempItems.contains(module.type)) return false;
    // Read before the purchase, because afterwards this would be the price of the next step.
    double price = Calculator::PriceOf(module, 1).c;
    if (!Calculator::BuyItem({.item = &module})) return false;
    Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, price, Calculator::bank().c, module.type);
    SaveSystem::SaveGame();
    return true;
}

}   // namespace game
