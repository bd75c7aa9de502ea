#pragma once

#include "tree/GameViewID.h"

namespace game {

// The main simulation's controller.
class GameController {
public:
    // What the player looks at. NONE before the first view.
    inline static GameViewID currentViewID = GameViewID::NONE;
};

}   // namespace game
