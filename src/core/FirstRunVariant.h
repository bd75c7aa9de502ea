#pragma once

#include "engine/base/Lasting.h"

namespace game {

// The other way through the first run, which remote configuration can choose: it counts the cell with a nucleus as the
// first, and explains less.
inline engine::Lasting<bool> useFTUERadical_1 = false;

}   // namespace game
