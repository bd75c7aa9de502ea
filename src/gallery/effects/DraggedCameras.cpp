/*
 * Moves cameras by mouse: CameraDragMove keeps a grabbed point under the pointer, and DragCamera
 * goes on moving while the pointer is above or below the place where it was pressed.
 */
#include "gallery/effects/DraggedCameras.h"

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"

using namespace engine;

namespace game {

void CameraDragMove::OnStart() {
    if (Camera* camera = Camera::Main()) start = camera->object().WorldPosition();
}

void CameraDragMove::OnAfterFrame() {
    Camera* camera = Camera::Main();
    if (!camera) return;
    SceneObject& eye = camera->object();
    if (input().IsDown(LEFT_BUTTON)) {
        Vector3 under = camera->ScreenToWorld({input().MousePosition(), std::abs(eye.WorldPosition().z)});
        if (!held) held = under;
        // If 3 was held and the pointer is now over 5, the camera moves by -2 and the pointer is
        // over 3 again.
        eye.SetWorldPosition(eye.WorldPosition() + *held - under);
    } else {
        held.reset();
    }
    if (input().IsDown(RIGHT_BUTTON)) eye.SetWorldPosition(start);
}

void DragCamera::OnFrame() {
    if (!input().IsDown(LEFT_BUTTON)) return pressedAt.reset();
    float y = input().MousePosition().y;
    if (!pressedAt) pressedAt = y;
    // A quarter of the screen's height at speed 2 gives 0.5 a frame.
    float move = (y - *pressedAt) / float(screen().height) * dragSpeed;
    Vector3 place = object().WorldPosition();
    // Only the limit ahead counts, so a camera beyond one can come back.
    if (move > 0 ? place.y < outerRight : place.y > outerLeft) object().SetWorldPosition(place + Vector3(0, move, 0));
}

}   // namespace game
