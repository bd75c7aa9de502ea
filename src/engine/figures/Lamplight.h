#pragma once

#include "engine/render/Camera.h"

namespace engine {

// The light in which figures look their best: a warm key from the upper left, a cool fill from the sky, and a rim.
// Previews, staged pictures and the contact sheet use this light; a garden begins with it and adds its own colour.
Surroundings LamplightAir();
// Adds the key light, for a camera that is turned by so many degrees about the y axis.
Light& AddKeyLight(SceneObject& parent, float cameraYaw);

// How a camera is fitted to its subject.
struct Framing {
    float margin = 1.1f;      // the room in the picture, in sizes of the subject
    bool isTurning = false;   // the subject stays in the picture when it turns about its object's y axis
    bool isRound = false;     // only the circle inside the picture is seen
};
// Moves the camera, without turning it, to where the meshes of `subject` fill its picture. Answers their middle. If no
// mesh is shown, the camera stays and the answer is none.
std::optional<Vector3> FitCamera(Camera& camera, const SceneObject& subject, const Framing& framing = {});

}   // namespace engine
