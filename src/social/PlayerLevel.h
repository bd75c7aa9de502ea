#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The player's level in the main simulation: the "sim level".
class PlayerLevel {
public:
    static double currentLevel() { return "stat_total_player_level"_item->owned(); }
    // What needs such a level stays hidden for now.
    static bool IsFarAhead(double level) { return currentLevel() + 4 < level; }
};

}   // namespace game
