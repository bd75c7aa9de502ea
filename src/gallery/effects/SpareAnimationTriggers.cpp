/*
 * Starts, shifts or flags animations when objects start, appear or are tapped.
 */
#include "gallery/effects/SpareAnimationTriggers.h"

#include "engine/animation/Animator.h"
#include "ui/kit/SharedAnimations.h"

using namespace engine;

namespace game {

void Random_Anim::ChangeSpeed() const {
    if (!animator) return;
    // The jump is a whole number of tenths: a draw of 1234 skips 123.4.
    animator->Skip(engine::random().Range(0, 2000) * 0.1);
    animator->speed = 1;
}

void TreeObjectAnimator::OnEnable() {
    if (animator) animator->SetBool(boolAnim, true);
}

void Volcano_Anim::OnPointerClick(PointerEvent& event) {
    // A click that belongs to a drag doesn't set off the eruption.
    if (!event.isDragging) Play("Volcano_Errupt");
}

void BrainAnimation::OnStart() { SharedAnimations::CandyButton(object()); }

}   // namespace game
