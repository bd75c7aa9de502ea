#pragma once

#include "engine/base/Lock.h"

namespace game {

// A new kind of life is being revealed. Other shows wait for it.
inline engine::Lock newLifeInProgress;

}   // namespace game
