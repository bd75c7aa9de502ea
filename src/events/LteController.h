#pragma once

namespace game {

// The controller of the dinosaurs' simulation and of limited-time events.
class LteController {
public:
    inline static bool bIsLounge = false;   // the dinosaurs rest, and the player looks on
};

}   // namespace game
