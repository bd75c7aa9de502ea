#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

// What this run is worth to the next one, for the place below the banks: how near the first reboot is; later, both
// canisters; and the way into the reboot, once it is open.
void AddRebootHud(engine::SceneObject& column);

}   // namespace game
