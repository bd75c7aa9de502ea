#pragma once

#include "engine/base/Event.h"

namespace game {

// Gives each simulation its achievements when it starts, and looks at all of them about once a second.
class AchievementSystem {
public:
    // Is called after the save is loaded. Listeners of earlier achievements are dropped.
    static void setup();
    static void CleanupForUnloadScene();

    // Counts game time, and polls once a second has passed.
    static void Step(double seconds);
    // One poll: earns all that is due, in the order of the table.
    static void Status();
    // Raised after every poll. Panels that introduce something new wait for it, so that notes and stories come first.
    inline static engine::Event<> OnStatusUpdated;

    // The player has reached the singularity after so many seconds of play.
    static void CheckSpeedAchievment(double seconds);
    // Tells the platform again of the milestones that the save holds.
    static void SyncPlatformAchievementsFromSave();
};

}   // namespace game
