/*
 * Runs two figures round a track and marks a secret when the tapped one catches up. A tap raises
 * the human's pace; OnFrame lets it decay, moves both runners and then compares their laps.
 */
#include "achievements/secrets/FutureLifeTrigger.h"

#include <numbers>

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* SECRET = "ac_future_life_secret"_id;
constexpr float CLOSE_BEHIND = 0.04f;   // part of a lap; a runner this near has caught up

}   // namespace

void FutureLifeTrigger::Build(SceneObject& object) {
    AddFigure(object, "secrets/track");
    AddTouchBox(object, {3, 0.8f, 3});
    object.Add<FutureLifeTrigger>([&](FutureLifeTrigger& race) {
        race.human.body = AddFigure(object, "secrets/human");
        race.augmented.body = AddFigure(object, "secrets/augmented");
        race.augmented.body->Get<Figure>()->SetPace(1.5f);
    });
}

void FutureLifeTrigger::Runner::Run(float seconds) {
    // At 22 laps a minute half a second adds about 0.18 of a lap; fmod keeps the result below 1.
    lap = std::fmod(lap + pace / 60 * seconds, 1.f);
    Quaternion around = glm::angleAxis(2 * std::numbers::pi_v<float> * lap, Y_AXIS);
    body->SetPosition(around * Vector3(0, 0.04f, radius));
    body->SetRotation(around * Euler({0, 90, 0}));
}

void FutureLifeTrigger::OnPointerClick(PointerEvent&) {
    human.pace = std::min(human.pace + PACE_OF_A_TAP, MAX_PACE);
    clickedThisFrame = true;
    AudioController::getSingleton().PlaySfx("pop"_sound, 0.7f, 0.8f + human.pace / MAX_PACE / 2);
}

void FutureLifeTrigger::OnFrame() {
    auto seconds = float(clocks().DeltaTime());
    // A frame with a tap skips the decay.
    if (!std::exchange(clickedThisFrame, false))
        human.pace = std::max(human.pace - PACE_OF_A_TAP * DECAY * seconds, STARTING_PACE);
    float effort = (human.pace - STARTING_PACE) / (MAX_PACE - STARTING_PACE);
    human.body->Get<Figure>()->SetPace(std::lerp(1.f, MAX_ANIM_SPEED, effort));
    human.Run(seconds);
    augmented.Run(seconds);

    float gap = augmented.lap - human.lap;
    // Subtracting the floor wraps the gap across the start line: laps of 0.02 and 0.99 give -0.97,
    // which becomes 0.03 and counts as close. The human must also be the faster one, or being
    // overtaken would count.
    bool catchesUp = human.pace > augmented.pace && gap - std::floor(gap) < CLOSE_BEHIND;
    if (catchesUp && !Achievement::IsMarked(SECRET)) Achievement::Mark(SECRET);
}

}   // namespace game
