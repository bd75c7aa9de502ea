#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

// Puts its children on the ground.
class TreePlanter final : public engine::Component {
public:
    engine::Vector3 groundOffset{0, -0.1f, 0};

    void DropToGround() const;
};

}   // namespace game
