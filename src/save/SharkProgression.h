#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The sharks have a branch of their own, in which each opens the next; the main tree hides it until its entry is owned.
class SharkProgression {
public:
    static constexpr std::array SharkItemIds = {"item_shark_leopard", "item_shark_whale",  "item_shark_tiger",
                                                "item_shark_white",   "item_shark_hammer", "item_shark_megalodon"};
    // Owned once the shark of the same place was unlocked.
    static constexpr std::array SharkUnlockMarkerIds = {"achievement_leopard", "achievement_whale",
                                                        "achievement_tiger",   "achievement_white",
                                                        "achievement_hammer",  "achivement_megalodon"};

    static bool IsSharkTreeItem(const ItemInfo& item) {
        return item.type.starts_with("item_shark") &&
               (item.type == "item_shark" || std::ranges::count(SharkItemIds, item.type) > 0);
    }
    static bool ShouldHideFromPrimaryTree(const ItemInfo& item) {
        return IsSharkTreeItem(item) && !"item_replace_teeth"_item->OwnsAnyAmountOf();
    }
    static bool OwnsAllSharks();

    // Old saves own later sharks without the earlier ones: everything up to the last one becomes owned, and with all of
    // them their achievement.
    static void ReconcileLegacyUnlocks();
};

}   // namespace game
