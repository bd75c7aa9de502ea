/*
 * Finds the child's month by looking up which of the listed items the player owns; an id without
 * an item counts as not owned.
 */
#include "events/rules/Pregnancy.h"

#include "items/ItemInfo.h"

namespace game {

static bool Owns(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

int Pregnancy::MonthOf(std::string_view itemId) const {
    auto month = std::ranges::find(months, itemId, &UnlockStage::itemId);
    return month == months.end() ? -1 : int(month - months.begin());
}

int Pregnancy::MonthReached() const {
    // Searches from the end: with months 0 and 3 owned the answer is 3. An empty list starts at
    // -1.
    int month = LastMonth();
    while (month >= 0 && !Owns(months[size_t(month)].itemId)) --month;
    return month;
}

bool Pregnancy::IsBorn() const { return Owns(birth); }

}   // namespace game
