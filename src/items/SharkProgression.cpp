#include "items/SharkProgression.h"

namespace game {

namespace {

bool IsOwned(const char* id) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); }

void Own(const char* id) {
    ItemInfo* item = ItemInfo::FindItemOrNull(id);
    if (item && !item->OwnsAnyAmountOf()) item->SetOwned(1);
}

}   // namespace

bool SharkProgression::OwnsAllSharks() { return std::ranges::all_of(SharkItemIds, IsOwned); }

bool SharkProgression::ReconcileLegacyUnlocks() {
    size_t reached = SharkItemIds.size();
    while (reached > 0 && !IsOwned(SharkItemIds[reached - 1]) && !IsOwned(SharkUnlockMarkerIds[reached - 1])) --reached;
    if (reached == 0) return false;
    Own("item_shark"_id);
    for (size_t i = 0; i < reached; ++i) {
        Own(SharkItemIds[i]);
        Own(SharkUnlockMarkerIds[i]);
    }
    if (!OwnsAllSharks() || IsOwned(ACHIEVEMENT)) return false;
    Own(ACHIEVEMENT);
    return true;
}

}   // namespace game
