#pragma once

namespace game {

// What the HUD of the world says about the reboot, below the banks: the gate of the first one; later how near the next
// one is, and a notice once it is recommended.
void AddRebootIndicators(engine::SceneObject& column);

}   // namespace game
