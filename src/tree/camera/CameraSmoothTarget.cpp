#include "tree/camera/CameraSmoothTarget.h"

#include "engine/base/Clocks.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

void CameraSmoothTarget::OnFrame() {
    if (!target) return;
    way.time = lerpSpeed;
    way.target = target->WorldPosition();
    object().SetWorldPosition(way.Step(object().WorldPosition(), float(clocks().DeltaTime())));
}

}   // namespace game
