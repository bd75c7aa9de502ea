#pragma once

namespace game {

// Shooting stars cross the tree now and then; who catches one gets a boost.
class ShootingStarController {
public:
    inline static bool isClickBoosted = false;   // taps bring thirty times as much
};

}   // namespace game
