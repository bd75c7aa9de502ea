#pragma once

#include "engine/base/Lasting.h"

namespace game {

// The controller of the dinosaurs' simulation and of limited-time events.
class LteController {
public:
    inline static engine::Lasting<bool> bIsLounge = false;   // the dinosaurs rest, and the player looks on
};

}   // namespace game
