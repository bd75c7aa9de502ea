#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Whether the next scene gets its tutorials and hints. It is off where no new player sits before the screen.
inline engine::Lasting<bool> showsTutorials = true;

}   // namespace game
