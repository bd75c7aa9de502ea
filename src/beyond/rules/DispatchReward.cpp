#include "beyond/rules/DispatchReward.h"

#include "items/ItemInfo.h"

namespace game {

std::optional<Reward::Kind> KindOf(DispatchReward::RewardType type) {
    using enum DispatchReward::RewardType;
    switch (type) {
        case STARDUST: return Reward::Kind::Stardust;
        case DARKMATTER: return Reward::Kind::DarkMatter;
        case SENTIENCE: return Reward::Kind::Sentience;
        case ENERGY: return Reward::Kind::Energy;
        case STONE:
        case SILVER:
        case GOLD:
        case DIAMOND:
        case WHITEDWARF: return Reward::Kind::Lootbox;
        case CARD:
        case RARECARD:
        case EPICCARD: return Reward::Kind::Card;
        default: return {};
    }
}

std::vector<DispatchReward> GetDispatchRewards(const ItemInfo& mission) {
    using enum DispatchReward::RewardType;
    // Missions into history make a progress bar cheaper, and bring nothing else.
    if (mission.ContainsMetaTag(MetaTag::BEYOND_HISTORIC)) return {{DISCOUNT, 1}};

    std::vector<DispatchReward> rewards;
    auto add = [&](DispatchReward::RewardType type, BigNumber amount) {
        if (amount > 0) rewards.push_back({type, amount});
    };
    const Cry &cost = mission.baseCost, &income = mission.baseIncomeRate;
    add(STARDUST, cost.a);
    add(DARKMATTER, cost.b);
    add(SENTIENCE, cost.c);
    add(ENERGY, cost.d);
    add(EPICCARD, cost.f);
    add(IDEABIT, cost.g);
    add(SIMCIRCUIT, cost.h);
    // The first slot of the income names a loot box, not a number of them.
    if (income.a == 1) add(STONE, 1);
    if (income.a == 2) add(WHITEDWARF, 2);
    add(SILVER, income.b);
    add(GOLD, income.c);
    add(DIAMOND, income.d);
    add(CARD, income.e);
    add(CONSTELLATION, income.f);
    return rewards;
}

}   // namespace game
