#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"

namespace game {

// When the HUD shows the nanobots: from the first one on, wherever the fleet works, and not while a simulation is
// still explaining itself.
class UIHideNano {
public:
    static bool ShouldShow();
    static bool IsHeldBackByTutorial();

    // Set by the tutorial with which the Beyond begins, for as long as that is due.
    inline static engine::Lasting<bool> isBeyondTutorialDue = false;
    // Raised by whoever ends a tutorial that hid the button: the button comes back, and a run goes on.
    inline static engine::Event<> onFUTEComplete;
};

}   // namespace game
