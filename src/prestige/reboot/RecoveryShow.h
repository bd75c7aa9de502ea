#pragma once

#include "core/Cry.h"
#include "engine/scene/Routine.h"

namespace game {

// The reality engine wakes after a reboot, and the pay for the last world arrives in the bank. The pay was credited
// before the show.
class Recovery {
public:
    static void Start(const Cry& pay);   // does nothing while a recovery is shown
    static bool IsRecoveryRunning();
};

}   // namespace game
