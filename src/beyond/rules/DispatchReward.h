#pragma once

#include "rewards/rules/Reward.h"

namespace game {

class ItemInfo;

// One thing that a mission to the stars brings home.
struct DispatchReward {
    enum class RewardType {
        STARDUST,
        DARKMATTER,
        SENTIENCE,
        ENERGY,
        STONE,
        SILVER,
        GOLD,
        DIAMOND,
        TROPHY,
        DISCOUNT,
        CARD,
        RARECARD,
        CONSTELLATION,
        EPICCARD,
        WHITEDWARF,
        IDEABIT,
        SIMCIRCUIT,
    };
    RewardType rewardType;
    BigNumber amount;
};
std::optional<Reward::Kind> KindOf(DispatchReward::RewardType type);   // none for what only these missions bring

// The item of a mission to the stars holds its rewards in the slots of its cost and its income.
std::vector<DispatchReward> GetDispatchRewards(const ItemInfo& mission);

}   // namespace game
