#pragma once

namespace game {

// The way into the first reboot, for a player who has never seen the reality engine.
class PrestigeManager {
public:
    // Asks whether to leave the first world for a larger one, as soon as that can be done.
    static void TriggerFirstPrestige();
};

}   // namespace game
