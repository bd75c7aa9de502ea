#pragma once

#include "rewards/rules/LootboxResult.h"

namespace game {

struct LootboxInfo;

struct DrawnCards {
    std::vector<CardAward> awards;   // each card once, in the order in which they came
    int missing = 0;                 // copies for which no card could be drawn
};

// The cards of one box: first perhaps epic ones, then perhaps rare ones, then others until the box is full. Nothing is
// credited here.
DrawnCards GetCardRewards(const LootboxInfo& box, std::string_view generatorID = "");

// What a box can hold at most with the player's present cards, so that a panel promises no more.
struct CardOutlook {
    int sureEpics = 0, sureRares = 0;   // copies that a box holds at least, if it holds such a card at all
    int mostEpicsAndRares = 0;
    int mostCopies = 0;          // the most copies of all kinds together
    bool mayFallShort = false;   // a box may hold less, because a card takes no more than its next level needs
};
CardOutlook GetCardOutlook(const LootboxInfo& box);

}   // namespace game
