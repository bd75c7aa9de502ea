#include "missions/rules/MissionController.h"

#include "items/ItemInfo.h"

namespace game {

const MissionGroup* MissionController::GetUnlockMissionGroupForItem(const ItemInfo& item) {
    auto isFor = [&](const MissionGroup& group) {
        bool unlocks =
            group.prizeType == MissionGroup::PrizeType::Unlock || group.prizeType == MissionGroup::PrizeType::Badge;
        return unlocks && group.prizeID == item.type;
    };
    auto found = std::ranges::find_if(missionGroups, isFor);
    return found == missionGroups.end() ? nullptr : &*found;
}

}   // namespace game
