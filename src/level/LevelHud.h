#pragma once

#include "engine/base/Event.h"

#include "engine/canvas/CanvasRect.h"

namespace game {

// The simulation's level, for the place below the banks: how near the next level is, and the press that takes it.
void AddLevelHud(engine::SceneObject& column);

inline engine::Event<> OnReturnFromLevelUp;   // the cutscene of a level is over

}   // namespace game
