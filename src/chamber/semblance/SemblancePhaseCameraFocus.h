#pragma once

// Classes call the semblance Ruzizuded.

#include "engine/base/Vector.h"
#include "engine/scene/Routine.h"

namespace engine {
class SceneObject;
}

namespace game {

class CameraHandler;
class CameraHandlerTarget;

// Borrows the camera's aim and lens to put the semblance in the middle of the picture. Its end gives them back.
class RuzizudedPhaseCameraFocus {
public:
    static constexpr float VoiceTransitionSeconds = 2, AfterTapsZoomSeconds = 2;

    RuzizudedPhaseCameraFocus(CameraHandler& handler, engine::SceneObject& middle);
    ~RuzizudedPhaseCameraFocus();
    RuzizudedPhaseCameraFocus(const RuzizudedPhaseCameraFocus&) = delete;

    // Both values change on real time.
    engine::Routine Recenter(float seconds, std::optional<float> fieldOfView);
    engine::Routine Zoom(float fieldOfView, float seconds);

private:
    // Calls `step` in each frame with the way from 0 to 1, for as long as there is a camera.
    engine::Routine Over(float seconds, std::function<void(float)> step);
    engine::Quaternion CenteredRotation() const;

    engine::Ref<CameraHandler> camera;
    engine::Ref<engine::SceneObject> center, priorFocus;
    engine::Ref<CameraHandlerTarget> priorTarget;
    engine::Vector3 priorOffset;
    std::optional<engine::Vector2> priorLensOverride;
    float priorLookSmooth, priorFieldOfView, priorZoomTarget;
    bool priorLockLooking;
};

}   // namespace game
