#pragma once

#include "engine/canvas/Pointers.h"

namespace engine {
class Animator;
}

// The base of components that start a clip when an object appears or is tapped.
namespace game {

class AnimationTrigger : public engine::Component {
public:
    engine::Ref<engine::Animator> animator;   // the animator beside this component, unless another is given

    void OnCreate() override;

protected:
    void Play(std::string_view state) const;
};

}   // namespace game
