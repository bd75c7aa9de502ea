#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// Thanks for players of an older version, in groups that are handed out once. The groups' items are -1 in a new save;
// the conversion of an old save sets the items of due groups to 0.
class MiscRewardManager {
public:
    enum class RewardType { ACH, COS, ITEM };
    struct RewardItem {
        RewardType type;
        std::string id;
        std::string prerequisite{};   // the item by which the reward was earned
    };
    struct RewardGroup {
        std::string groupId;
        std::vector<RewardItem> items;
    };

    static std::vector<RewardGroup> Waiting();   // in the order in which they are handed out
    static void GrantGroupRewards(const RewardGroup& group);

    inline static engine::Event<ItemInfo&> OnCosmeticGranted;
};

}   // namespace game
