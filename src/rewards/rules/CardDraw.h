#pragma once

#include "rewards/rules/LootboxResult.h"

namespace game {

struct LootboxInfo;

struct DrawnCards {
    std::vector<CardAward> awards;   // each card once, in the order in which they came
    int missing = 0;                 // copies for which there was no card to draw
};

// The cards of one box: first perhaps epic ones, then perhaps rare ones, then others until the box is full. Nothing is
// credited here.
DrawnCards GetCardRewards(const LootboxInfo& box, std::string_view generatorID = "");

// What such a draw can come to with the player's cards as they are now, so that a panel promises no more than that.
struct CardOutlook {
    int sureEpics = 0, sureRares = 0;   // copies that a box has if it has any of the kind
    int mostEpicsAndRares = 0;
    int mostCopies = 0;          // of all kinds
    bool mayFallShort = false;   // of those, because some card gets all that its next level takes
};
CardOutlook GetCardOutlook(const LootboxInfo& box);

}   // namespace game
