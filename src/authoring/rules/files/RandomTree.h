#pragma once

#include "items/ItemRows.h"

namespace game {

// A chain of 99 items at random heights, each called "Title" and its number, and behind them the error item.
ItemRows BuildRandomTree();

}   // namespace game
