#pragma once

#include "engine/scene/SceneObject.h"

// Two plain ways to move a camera with the mouse, for scenes without views.
namespace game {

// While the left button is held, the plane through the world's middle stays under the pointer. The right button takes
// the camera back to the start.
class CameraDragMove final : public engine::Component {
public:
    void OnStart() override;
    void OnAfterFrame() override;

private:
    engine::Vector3 start{0, 0, 0};
    std::optional<engine::Vector3> held;   // the point of the world under the pointer
};

// Moves the camera up or down. The further the pointer is from where it was pressed, the faster the camera moves.
class DragCamera final : public engine::Component {
public:
    float dragSpeed = 2;
    float outerLeft = -10, outerRight = 10;   // the lowest and the highest place

    void OnFrame() override;

private:
    std::optional<float> pressedAt;
};

}   // namespace game
