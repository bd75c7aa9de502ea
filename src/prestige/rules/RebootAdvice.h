#pragma once

#include "engine/base/Lock.h"
namespace game {

// What the player is told about the next reboot, and about the time between two worlds.
class RebootAdvice {
public:
    enum class Look {
        Locked,          // too few fills
        Early,           // not recommended, to a beginner
        Unrecommended,   // the same, later
        Recommended,
    };
    static Look CurrentLook();
    static bool IsBeginner();   // in the first three reboots

    // Upgrades of the reality engine that can be paid now or after the reboot. Each by itself, not all together.
    static int GetAvailableUpgrades();

    // Whether the HUD of the world tells of a recommended reboot. It does until the player has read that once.
    static bool IsNoticeDue();
    inline static engine::Lasting<bool> dismissedForSession = false;
    inline static engine::Lock isTaught;   // a tutorial leads to the reboot, and no notice does

    // A new world needs taps that are worth something, unless the player can buy nothing at all.
    static bool MayStartUniverse();
};

}   // namespace game
