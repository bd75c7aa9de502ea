#include "chamber/semblance/SemblancePhaseCameraFocus.h"

#include "engine/base/Clocks.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Turns.h"
#include "engine/scene/Scene.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

static float AsLens(float fieldOfView) { return std::clamp(fieldOfView, 1.f, 179.f); }

RuzizudedPhaseCameraFocus::RuzizudedPhaseCameraFocus(CameraHandler& handler, SceneObject& middle)
    : camera(handler),
      center(middle),
      priorFocus(handler.focusTransform),
      priorTarget(handler.focusCHT),
      priorOffset(handler.focusOffset),
      priorLensOverride(handler.LensShiftOverride),
      priorLookSmooth(handler.GetLookSmoothTime()),
      priorFieldOfView(handler.Fov()),
      priorZoomTarget(handler.ZoomTarget()),
      priorLockLooking(handler.lockLooking) {}

RuzizudedPhaseCameraFocus::~RuzizudedPhaseCameraFocus() {
    if (!camera || world().IsTearingDown()) return;
    camera->focusTransform = priorFocus;
    camera->focusCHT = priorTarget;
    camera->focusOffset = priorOffset;
    camera->LensShiftOverride = priorLensOverride;
    camera->lockLooking = priorLockLooking;
    camera->SetLookSmoothTime(priorLookSmooth);
    camera->SetZoom(priorFieldOfView);
    camera->ZoomTo(priorZoomTarget, -1);
}

Quaternion RuzizudedPhaseCameraFocus::CenteredRotation() const {
    return LookRotation(center->WorldPosition() - camera->cam().object().WorldPosition(), camera->upVector);
}

Routine RuzizudedPhaseCameraFocus::Over(float seconds, std::function<void(float)> step) {
    for (float elapsed = 0; elapsed < seconds && camera; elapsed += float(clocks().RealDeltaTime())) {
        step(elapsed / seconds);
        co_await NextFrame();
    }
    if (camera) step(1);
}

// The camera aims at the middle at once, but with an offset that leaves the picture as it is. The offset then shrinks
// to nothing.
Routine RuzizudedPhaseCameraFocus::Recenter(float seconds, std::optional<float> fieldOfView) {
    if (!camera || !center) co_return;
    Quaternion aside = glm::inverse(CenteredRotation()) * camera->cam().object().WorldRotation();
    Vector2 shift = camera->cam().lensShift;
    float from = camera->Fov();
    camera->lockLooking = false;
    camera->focusTransform = center;
    camera->focusCHT = nullptr;
    camera->SetLookSmoothTime(0);
    co_await Over(seconds, [&](float t) {
        float way = glm::smoothstep(0.f, 1.f, t);
        camera->focusOffset = EulerAngles(glm::slerp(aside, Quaternion(1, 0, 0, 0), way));
        camera->LensShiftOverride = shift * (1 - way);
        if (fieldOfView) camera->SetZoom(std::lerp(from, AsLens(*fieldOfView), way));
    });
    co_await NextFrame();
}

Routine RuzizudedPhaseCameraFocus::Zoom(float fieldOfView, float seconds) {
    if (!camera) co_return;
    float from = camera->Fov();
    co_await Over(seconds, [&](float t) { camera->SetZoom(std::lerp(from, AsLens(fieldOfView), OutQuad(t))); });
}

}   // namespace game
