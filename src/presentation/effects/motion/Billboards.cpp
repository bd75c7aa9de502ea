/*
 * Turns objects by the main camera each frame. LookAt aims at the camera's place, while
 * BillboardBetter and BillboardSpinner take over its view direction, wherever in the picture they
 * are.
 */
#include "presentation/effects/motion/Billboards.h"

#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"

using namespace engine;

namespace game {

static Quaternion AlongView(const SceneObject& eye) { return LookRotation(eye.WorldRotation() * Z_AXIS); }

const SceneObject* FacesCamera::Eye(bool mustBeActive) {
    // An inactive camera stays in use unless the caller asks for an active one.
    if (!cachedCamera || (mustBeActive && !cachedCamera->IsActive())) cachedCamera = Camera::Main();
    return cachedCamera ? &cachedCamera->object() : nullptr;
}

void FacesCamera::LookAt(const SceneObject* eye) const {
    if (eye) object().SetWorldRotation(LookRotation(eye->WorldPosition() - object().WorldPosition()));
}

void BillboardBetter::OnFrame() {
    const SceneObject* eye = Eye();
    if (!eye) return;
    // The rightmost turn applies first: yaw, then roll, then the portrait turn, and the view's
    // rotation last.
    object().SetWorldRotation(AlongView(*eye) * Euler(rotateForPortrait ? rotateVec : Vector3(0)) *
                              AboutAxis(Z_AXIS, rollOffsetDegrees) * AboutAxis(Y_AXIS, yawOffsetDegrees));
}

void BillboardSpinner::OnFrame() {
    if (const SceneObject* eye = Eye()) object().SetWorldRotation(AlongView(*eye) * AboutAxis(Z_AXIS, localZRotation));
}

}   // namespace game
