#pragma once

#include "engine/base/Lock.h"

namespace game {

// Held while a new kind of life is revealed. Other sequences wait until then.
inline engine::Lock newLifeInProgress;

}   // namespace game
