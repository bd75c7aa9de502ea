#pragma once

#include "missions/rules/Mission.h"

namespace game {

// The ranks of a simulation as JSON in the data folder, to be looked at. All answer whether that worked.

struct Desu {
    RankRule myTree;

    bool Save() const;   // as "myTree.json"
    bool Load();         // from "myTree.json"; a file that can't be read changes nothing
};

struct Desu_RankRule {
    RankRule myRankRule;

    bool Save() const;   // as "myRankRule.json"
};

}   // namespace game
