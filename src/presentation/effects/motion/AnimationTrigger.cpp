/*
 * Looks for an animator once, on creation, and passes state names to it; without an animator, Play
 * does nothing.
 */
#include "presentation/effects/motion/AnimationTrigger.h"

#include "engine/animation/Animator.h"

using namespace engine;

namespace game {

void AnimationTrigger::OnCreate() {
    if (!animator) animator = Get<Animator>();
}

void AnimationTrigger::Play(std::string_view state) const {
    if (animator) animator->Play(state);
}

}   // namespace game
