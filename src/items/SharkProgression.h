#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The sharks have a branch of their own, in which each opens the next; the main tree hides it until its entry is owned.
class SharkProgression {
public:
    static constexpr std::array SharkItemIds = {"item_shark_leopard"_id, "item_shark_whale"_id,
                                                "item_shark_tiger"_id,   "item_shark_white"_id,
                                                "item_shark_hammer"_id,  "item_shark_megalodon"_id};
    // Owned once the shark of the same place was unlocked.
    static constexpr std::array SharkUnlockMarkerIds = {"achievement_leopard"_id, "achievement_whale"_id,
                                                        "achievement_tiger"_id,   "achievement_white"_id,
                                                        "achievement_hammer"_id,  "achivement_megalodon"_id};

    static bool ShouldHideFromPrimaryTree(const ItemInfo& item) {
        return IsSharkTreeItem(item) && !IsOwned(*"item_replace_teeth"_item);
    }
    static bool OwnsAllSharks();
    // Marks a shark that was bought. It comes back by its mark after each reboot.
    static void Mark(const ItemInfo& bought);

    // Old saves own later sharks without the earlier ones: everything up to the last one becomes owned, and with all of
    // them their achievement. True when it came just now.
    static bool ReconcileLegacyUnlocks();
    static constexpr const char* ACHIEVEMENT = "achievement_shark_week"_id;

    // An id that no item has counts as not owned, and can't be.
    static bool IsOwned(const ItemInfo& item) { return !item.IsErrorItem() && item.OwnsAnyAmountOf(); }
    static void SetOwned(ItemInfo& item) {
        if (!item.IsErrorItem() && !item.OwnsAnyAmountOf()) item.SetOwned(1);
    }

    // --- For tests and tools

    static bool IsSharkTreeItem(const ItemInfo& item) {
        return item.type.starts_with("item_shark") &&
               (item.type == "item_shark"_id || std::ranges::count(SharkItemIds, item.type) > 0);
    }
};

}   // namespace game
