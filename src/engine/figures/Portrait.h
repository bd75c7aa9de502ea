#pragma once

#include "engine/scene/Component.h"

namespace engine {

// How a model is seen best in a round picture. Angles are in degrees; from the front and from below both are 0.
struct Portrait {
    float around = 35, above = 14;
    float zoom = 1;        // at 1, all of the model is in the picture
    Vector2 shift{0, 0};   // moves the model right and up, in radii of the picture
};

// Tells how to see a model that has no recipe.
class ModelPortrait final : public Component {
public:
    Portrait view;
};

}   // namespace engine
