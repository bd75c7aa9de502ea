#pragma once

#include "engine/scene/Component.h"

namespace game {

// Lets an object look as if it stood on a mirror.
class ReflectSelf final : public engine::Component {
public:
    engine::SceneObject& Reflect() const;   // adds a copy of the object, upside down, that nothing can touch
};

}   // namespace game
