/*
 * Works out from the player's items how far the pregnancy has come, with months counted from 0 and
 * -1 for none.
 */
#include "events/fetus/rules/Pregnancy.h"

#include "items/ItemInfo.h"

namespace game::Pregnancy {

static bool Owns(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

int MonthOf(std::string_view itemId) {
    const UnlockStage* month = std::ranges::find(MONTHS, itemId, &UnlockStage::itemId);
    return month == std::end(MONTHS) ? -1 : int(month - MONTHS);
}

int MonthReached() {
    // The latest owned month counts, even if an earlier one is missing.
    int month = LAST_MONTH;
    while (month >= 0 && !Owns(MONTHS[month].itemId)) --month;
    return month;
}

bool IsBorn() { return Owns(BIRTH); }

}   // namespace game::Pregnancy
