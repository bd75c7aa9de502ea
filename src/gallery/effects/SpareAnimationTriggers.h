#pragma once

#include "engine/canvas/Pointers.h"
#include "presentation/effects/motion/AnimationTrigger.h"

namespace game {

// Whenever the object appears, its loop jumps ahead by a random time, so that copies don't move in step.
class Random_Anim final : public AnimationTrigger {
public:
    void ChangeSpeed() const;

    void OnEnable() override { ChangeSpeed(); }
};

// Sets a flag of the animator whenever the object appears.
class TreeObjectAnimator final : public AnimationTrigger {
public:
    std::string boolAnim;

    void OnEnable() override;
};

class PlayAnimationJoke final : public AnimationTrigger {
public:
    std::string animName = "host_dance";

    void OnStart() override { Play(animName); }
};

// A volcano that sleeps until it is tapped.
class Volcano_Anim final : public AnimationTrigger, public engine::PointerClickHandler {
public:
    void OnEnable() override { Play("Volcano_Dormant"); }
    void OnPointerClick(engine::PointerEvent& event) override;
};

// A picture of a brain that swells and shrinks, as a button does to be noticed.
class BrainAnimation final : public engine::Component {
public:
    void OnStart() override;
};

}   // namespace game
