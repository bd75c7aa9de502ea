#include "items/SharkProgression.h"

namespace game {

static bool Owns(const char* id) { return SharkProgression::IsOwned(ItemInfo::FindItem(id)); }
static void Own(const char* id) { SharkProgression::SetOwned(ItemInfo::FindItem(id)); }

bool SharkProgression::OwnsAllSharks() { return std::ranges::all_of(SharkItemIds, Owns); }

bool SharkProgression::ReconcileLegacyUnlocks() {
    size_t reached = SharkItemIds.size();
    while (reached > 0 && !Owns(SharkItemIds[reached - 1]) && !Owns(SharkUnlockMarkerIds[reached - 1])) --reached;
    if (reached == 0) return false;
    Own("item_shark"_id);
    for (size_t i = 0; i < reached; ++i) {
        Own(SharkItemIds[i]);
        Own(SharkUnlockMarkerIds[i]);
    }
    if (!OwnsAllSharks() || Owns(ACHIEVEMENT)) return false;
    Own(ACHIEVEMENT);
    return true;
}

}   // namespace game
