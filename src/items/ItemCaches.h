#pragma once

#include "items/BeyondCards.h"

namespace game {

// What was worked out about an item. All of it is forgotten when the registry's caches are reset.
struct ItemInfo::Caches {
    // The last price that was asked for several at once, and all that it depends on.
    struct Order {
        int owned = -1, buy = 0;
        double factor = 0;
        float multiplier = 0;
        Cry baseCost, price;
    } order;

    // What the item requires, sorted by what it means for its lock.
    struct Requirements {
        bool areKnown = false;
        std::vector<RequiredInfoParam> items;
        std::optional<double> dinoRank, beyondRank, simLevel;

        std::optional<double> RankHere() const;   // the rank of the running simulation; none where there are no ranks
    } required;
    const Requirements& RequirementsOf(const ItemInfo& item);
    bool unlocked = false, anyReqUnlocked = false;   // once true, both stay so until a reset

    std::string displayName, description;
    int nameVersion = -1, descriptionVersion = -1;   // versions of the texts that they come from

    int64_t incomeFrom = -1;   // Calculator::IncomeVersion at which incomeRate was worked out
    Cry incomeRate;
    BigNumber incomeMultiplier;
    float epicSpeedMultiplier = 0, rareSpeedMultiplier = 0;

    BeyondCards cards;
    int64_t cardsFrom = -1;   // registry version at which the cards were looked up
};

}   // namespace game
