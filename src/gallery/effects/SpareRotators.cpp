/*
 * Spins blades by a step each frame, and swings a tail between two angles.
 */
#include "gallery/effects/SpareRotators.h"

#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

void Droneblades::OnFrame() {
    for (const Ref<SceneObject>& blade : blades) {
        if (blade) TurnInPlace(*blade, AboutAxis(Z_AXIS, speed * FrameTime::Real()));
    }
}

void CatTail::OnFrame() {
    // With 10 and 30 degrees, a wave of -1 gives 10, 0 gives 20 and 1 gives 30.
    object().SetRotation(AboutAxis(Y_AXIS, (minRot + maxRot + (maxRot - minRot) * FrameTime::Wave(8)) / 2));
}

}   // namespace game
