/*
 * Counts real time between askings and starts over once the moment has come.
 */
#include "ui/panels/QuietMoment.h"

#include "engine/base/Clocks.h"
#include "engine/canvas/Pointers.h"

using namespace engine;

namespace game {

bool QuietMoment::HasCome() {
    constexpr double PATIENCE = 30;
    waited += clocks().RealDeltaTime();
    if (!pointers().AreAtRest() && waited < PATIENCE) return false;
    waited = 0;
    return true;
}

Until QuietMoment::When(std::function<bool()> isDue) {
    // The count lives in the condition itself, and time runs only while isDue holds.
    return {[isDue = std::move(isDue), moment = QuietMoment()]() mutable { return isDue() && moment.HasCome(); }};
}

}   // namespace game
