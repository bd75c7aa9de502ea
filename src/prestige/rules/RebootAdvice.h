#pragma once

#include "engine/base/Lock.h"

namespace game {

// What the player is told about the next reboot, and about the time between two worlds.
class RebootAdvice {
public:
    enum class Look {
        Locked,          // the canisters have too few fills for a reboot
        Early,           // a reboot isn't recommended: the look for beginners
        Unrecommended,   // a reboot isn't recommended: the look for all others
        Recommended,     // it pays for a suggestion
    };
    static Look CurrentLook();
    static bool IsBeginner();   // the player is in one of the first three reboots

    // How many upgrades of the reality engine can be paid now or after the reboot, each by itself.
    static int GetAvailableUpgrades();

    // Whether the HUD of the world tells of a recommended reboot. It does so until the player has read the notice once.
    static bool IsNoticeDue();
    inline static engine::Lasting<bool> dismissedForSession = false;
    inline static engine::Lock isTaught;   // a tutorial leads to the reboot, and no notice does

    // A new world can start once the first upgrade of taps is bought, or when the player can't buy anything.
    static bool MayStartUniverse();

    // --- Called by nobody today

    static void ResetSessionState() { dismissedForSession = false; }
};

}   // namespace game
