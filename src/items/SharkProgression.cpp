/*
 * Keeps sharks and their unlock markers in step; the two id arrays belong together by position, so
 * they must keep the same order and length.
 */
#include "items/SharkProgression.h"

namespace game {

static bool OwnsShark(const char* id) { return SharkProgression::IsOwned(ItemInfo::FindItem(id)); }
static void OwnShark(const char* id) { SharkProgression::SetOwned(ItemInfo::FindItem(id)); }

bool SharkProgression::OwnsAllSharks() { return std::ranges::all_of(SharkItemIds, OwnsShark); }

void SharkProgression::Mark(const ItemInfo& bought) {
    for (size_t i = 0; i < SharkItemIds.size(); ++i)
        if (bought.type == SharkItemIds[i]) OwnShark(SharkUnlockMarkerIds[i]);
}

bool SharkProgression::ReconcileLegacyUnlocks() {
    size_t reached = SharkItemIds.size();
    // Either the shark or its marker counts. With only "achievement_tiger" owned, reached stops at
    // 3, and the leopard, whale and tiger sharks become owned with their markers.
    while (reached > 0 && !OwnsShark(SharkItemIds[reached - 1]) && !OwnsShark(SharkUnlockMarkerIds[reached - 1]))
        --reached;
    if (reached == 0) return false;
    OwnShark("item_shark"_id);
    for (size_t i = 0; i < reached; ++i) {
        OwnShark(SharkItemIds[i]);
        OwnShark(SharkUnlockMarkerIds[i]);
    }
    if (!OwnsAllSharks() || OwnsShark(ACHIEVEMENT)) return false;
    OwnShark(ACHIEVEMENT);
    return true;
}

}   // namespace game
