/*
 * Answers whether the sharks are owned, and fills the gaps that older saves have in their order.
 */
#include "save/SharkProgression.h"
#include "items/ItemLiterals.h"

#include "achievements/rules/PlatformAchievements.h"

namespace game {

namespace {

bool IsOwned(const char* id) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); }

void Own(const char* id) {
    ItemInfo* item = ItemInfo::FindItemOrNull(id);
    if (item && !item->OwnsAnyAmountOf()) item->SetOwned(1);
}

}   // namespace

bool SharkProgression::OwnsAllSharks() { return std::ranges::all_of(SharkItemIds, IsOwned); }

void SharkProgression::ReconcileLegacyUnlocks() {
    // Counts back to the last shark that is owned itself or by its marker. With only the tiger's
    // marker, the third, it stops at 3, and leopard, whale and tiger become owned.
    size_t reached = SharkItemIds.size();
    while (reached > 0 && !IsOwned(SharkItemIds[reached - 1]) && !IsOwned(SharkUnlockMarkerIds[reached - 1])) --reached;
    if (reached == 0) return;
    Own("item_shark"_id);
    for (size_t i = 0; i < reached; ++i) {
        Own(SharkItemIds[i]);
        Own(SharkUnlockMarkerIds[i]);
    }
    // The owned achievement keeps the platform's unlock from being repeated here.
    if (!OwnsAllSharks() || IsOwned("achievement_shark_week"_id)) return;
    Own("achievement_shark_week"_id);
    PlatformAchievements::Unlock("achievement_shark_week"_id);
}

}   // namespace game
