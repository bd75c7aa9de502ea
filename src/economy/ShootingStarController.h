#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"

namespace game {

// Now and then a star crosses the sky of the earth. Who catches it gets a few seconds of mighty taps.
class ShootingStarController {
public:
    static constexpr double FIRST_STAR = 30, BETWEEN_STARS = 160, BOOST_SECONDS = 16;

    inline static engine::Lasting<bool> isClickBoosted = false;   // taps bring thirty times as much
    inline static engine::Lasting<double> timeleft = 0;
    inline static engine::Event<> OnStarDue, OnCaught;

    static void Step(double seconds);
    static void Reset();   // the simulation is over, and the boost with it

    static bool UseFreeStar();   // the first star on a machine costs nothing; false once it was offered
    static void GiveReward();    // a star was caught: the boost begins
    static void StartClickingBoost();
    static void TurnOffShootingStarBoost();

private:
    inline static engine::Lasting<double> untilNextStar = FIRST_STAR;
};

}   // namespace game
