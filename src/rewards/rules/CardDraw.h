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

}   // namespace game
