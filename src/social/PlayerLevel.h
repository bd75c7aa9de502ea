#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The player's level in the main simulation: the "sim level".
class PlayerLevel {
public:
    static double currentLevel() { return "stat_total_player_level"_item->owned(); }
};

}   // namespace game
