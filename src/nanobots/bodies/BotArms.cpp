/*
 * Moves the joints of claws, feelers and legs. A claw action is either two tweens in a row on each
 * joint, or a swing that OnFrame plays by advancing `delta`; useNewAnimationMethod decides which.
 * The other two components need no call to start them and keep moving frame by frame.
 */
#include "nanobots/bodies/BotArms.h"

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

namespace {

constexpr float SWING_SPEED = 1.2f;   // radians a second

void Turn(std::span<const Ref<SceneObject>> arms, float degrees) {
    for (const auto& arm : arms)
        if (arm) arm->SetRotation(AboutAxis(Y_AXIS, degrees));
}

}   // namespace

void BotArms::PlayClawAnimation() {
    // Restarts the swing at 80 + 45 sin(-1), about 42 degrees. At 1.2 radians a second it reaches
    // its end at 6 after some 5.8 seconds.
    delta = -1;
    if (!useNewAnimationMethod) return;
    for (size_t i = 0; i < targets.size(); ++i)
        if (targets[i]) Snap(*targets[i], i % 2 == 0);
}

void BotArms::Snap(SceneObject& arm, bool isEven) const {
    constexpr float DEGREES_OF_A_UNIT = 50;
    // Otherwise the second half of an earlier snap could pull the arm back during the new one.
    CancelTweens(arm);
    Duration half = Duration::Seconds(duration / 2);
    if (!useUpAndDownRotation) {
        RotateTo(arm, AboutAxis(Y_AXIS, maxAngle), half).Then([&arm, half, rest = minAngle] {
            RotateTo(arm, AboutAxis(Y_AXIS, rest), half);
        });
        return;
    }
    // With a most of 10 and a least of 0, even pistons go to 0.2 and then 0, odd ones to 0 and
    // then 0.2.
    Vector3 first = arm.Position(), second = first;
    (isEven ? first : second).x = maxAngle / DEGREES_OF_A_UNIT;
    (isEven ? second : first).x = minAngle;
    MoveTo(arm, first, half).Then([&arm, half, second] { MoveTo(arm, second, half); });
}

void BotArms::OnFrame() {
    constexpr float END_OF_SWING = 6;
    if (useNewAnimationMethod || delta >= END_OF_SWING) return;
    Turn(targets, 80 + 45 * std::sin(delta));
    delta += SWING_SPEED * float(clocks().DeltaTime());
}

void BotArm::OnFixedStep() {
    auto any = [] { return float(engine::random().Range(-30.0, 30.0)); };
    dest = Euler({any(), any(), any()});
}

void BotArm::OnFrame() {
    // The cap keeps a frame of over half a second from overshooting the target.
    object().SetRotation(glm::slerp(object().Rotation(), dest, std::min(2 * float(clocks().DeltaTime()), 1.f)));
}

void BotArmsInTree::OnFrame() { Turn(targets, 90 + 30 * FrameTime::Wave(SWING_SPEED / 10)); }

}   // namespace game
