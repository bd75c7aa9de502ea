#pragma once

#include "engine/canvas/Pointers.h"

namespace engine {
class Animator;
}

// The base of what starts a clip when an object appears or is tapped.
namespace game {

class AnimationTrigger : public engine::Component {
public:
    engine::Ref<engine::Animator> animator;   // the one beside it, unless another is given

    void OnCreate() override;

protected:
    void Play(std::string_view state) const;
};

}   // namespace game
