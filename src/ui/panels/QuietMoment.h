#pragma once

#include "engine/scene/Routine.h"

namespace game {

// The moment for what comes by itself: the player's hand rests, so that no click that was meant for something else
// closes it unread. A hand that never rests puts it off by half a minute at most.
class QuietMoment {
public:
    // Asked in every frame in which nothing but the hand can stand in the way.
    bool HasCome();

    // For sequences, which give a condition for all that may stand in the way besides:
    //
    //     co_await QuietMoment::When(IsStageFree);
    static engine::Until When(std::function<bool()> isDue);

private:
    double waited = 0;   // seconds
};

}   // namespace game
