#pragma once

#include "engine/base/Lasting.h"

namespace game {

// A new kind of life is being revealed. Other shows wait for it.
inline engine::Lasting<bool> newLifeInProgress = false;

}   // namespace game
