#include "presentation/effects/variety/AnimationTriggers.h"

#include "achievements/rules/Achievement.h"
#include "engine/animation/Animator.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

void AnimationTrigger::OnCreate() {
    if (!animator) animator = Get<Animator>();
}

void AnimationTrigger::Play(std::string_view state) const {
    if (animator) animator->Play(state);
}

void TiggerZurAnimation::OnPointerClick(PointerEvent& event) {
    if (event.isDragging) return;
    AudioController& audio = AudioController::getSingleton();
    if (engine::random().Range(0, 8) != 0) {
        audio.PlaySfx(engine::random().Range(0, 2) == 1 ? "monkey_3" : "monkey_1");
        return;
    }
    Achievement::Mark("achievement_dabbing_ape");
    Play("zur");
    audio.PlayVoiceSfx("monkey_2");
}

}   // namespace game
