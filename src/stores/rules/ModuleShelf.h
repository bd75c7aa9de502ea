#pragma once

#include "items/ItemInfo.h"
#include "stores/rules/StoreTable.h"

namespace game {

// One of the two pages on which Varadodiz buy lasting upgrades: which of its modules can be bought, and which of them
// the player hasn't seen yet. Both pages are empty outside the main simulation.
struct ModuleShelf {
    static ModuleShelf OneTime() { return {"modules", "riduvi_module_seen_"}; }
    static ModuleShelf Stackable() { return {"upgrades", "riduvi_stackable_seen_"}; }

    std::string TabId, SeenStatePrefix;
    StoreTable::Ids tempItems{};   // announced, and not for sale yet

    std::span<const StoreTable::ModuleRow> Rows() const;
    static bool IsRowOpen(const StoreTable::ModuleRow& row);

    static bool IsLocked(const ItemInfo& module);   // none is owned, and one of its requirements isn't exceeded
    static bool IsMaxed(const ItemInfo& module);
    static double BonusOf(const ItemInfo& stackable);   // the factor that all its steps give together
    // What can be had and hasn't been bought yet, from the top of the page.
    std::vector<ItemInfo*> Available() const;
    bool IsAvailable(const ItemInfo& module) const;

    bool HasSeen(const std::string& itemId) const;
    void MarkSeen(const std::string& itemId) const;
    void MarkAvailableSeen() const;
    std::vector<ItemInfo*> Unseen() const;

    enum class BadgeCountMode { AllUnlocked, Affordable, Unseen };
    int GetCount(BadgeCountMode mode = BadgeCountMode::Unseen) const;

    // Buys the module, or one more step of it, and saves. False when it is locked, maxed or too dear.
    bool Buy(ItemInfo& module) const;
};

}   // namespace game
