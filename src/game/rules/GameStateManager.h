#pragma once

#include "engine/base/Lasting.h"

namespace game {

// What the main simulation is in the middle of.
class GameStateManager {
public:
    inline static engine::Lasting<bool> newLifeInProgress = false;   // a new kind of life is being revealed
};

}   // namespace game
