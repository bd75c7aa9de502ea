#pragma once

#include "engine/base/Lasting.h"

namespace game {

// What the tutorial keeps from the player while it explains something.
class Tutorial_Manager {
public:
    inline static engine::Lasting<bool> blockNodeInput = false;   // nothing in the tree can be bought
};

}   // namespace game
