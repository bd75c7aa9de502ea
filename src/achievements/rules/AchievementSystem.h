#pragma once

#include "engine/base/Event.h"

namespace game {

// Gives each simulation its achievements when it starts, and looks at all of them about once a second.
class AchievementSystem {
public:
    // After the save is loaded: whoever listened to an achievement before is forgotten.
    static void setup();
    static void CleanupForUnloadScene();

    // So much game time has passed; polls when it adds up to more than a second.
    static void Step(double seconds);
    // One poll: earns all that is due, in the order of the table.
    static void Status();
    // After every poll. Who shows something new waits for it, so that notes and stories come first.
    inline static engine::Event<> OnStatusUpdated;

    // A run has reached the singularity in so many seconds of play.
    static void CheckSpeedAchievment(double seconds);
    // Tells the platform again of the milestones that the save holds.
    static void SyncPlatformAchievementsFromSave();
};

}   // namespace game
