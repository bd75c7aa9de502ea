#pragma once

#include "engine/base/Lasting.h"

namespace game {

// A variant of the first run, which remote configuration can choose. It explains less, and counts the cell with a
// nucleus as the first cell.
inline engine::Lasting<bool> useFTUERadical_1 = false;

}   // namespace game
