#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Shooting stars cross the tree now and then; a player who catches one gets a boost.
class ShootingStarController {
public:
    inline static engine::Lasting<bool> isClickBoosted = false;   // taps bring thirty times as much
};

}   // namespace game
