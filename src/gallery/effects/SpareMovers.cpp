/*
 * Moves, sizes and steers objects frame by frame. SinScaler, CircleAround and ConnectingRod work
 * from a running total and a fixed base, so they overwrite changes made elsewhere; the others step
 * on from where the object stands.
 */
#include "gallery/effects/SpareMovers.h"

#include <numbers>

#include "engine/base/RandomPlaces.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

void SinScaler::OnFrame() {
    timer += FrameTime::Scaled();
    float more = range * float(std::sin(timer * speed));
    object().SetScale(baseScale + Vector3(more, more, 0));
}

void CircleAround::OnFrame() {
    angle += RotateSpeed * FrameTime::Scaled();
    // Sine drives x and cosine drives y, so the object starts above the centre and is to its right
    // a quarter turn later.
    object().SetPosition({centre + Radius * Vector2(std::sin(angle), std::cos(angle)), 0});
}

void ConnectingRod::OnFrame() {
    turns += rotationsPerSecond * FrameTime::Scaled();
    // The phase is turned into a share of a turn: 0.25 turns and 90 degrees make half a turn,
    // opposite localAxisX.
    double angle = (turns + phaseOffsetDegrees / 360) * 2 * std::numbers::pi;
    Vector3 spoke = DirectionOf(localAxisX) * float(std::cos(angle)) + DirectionOf(localAxisY) * float(std::sin(angle));
    object().SetPosition(centerLocalPosition + spoke * radius);
}

void MoveTranslateDirection::OnFrame() {
    Vector3 way = space == Space::Self ? object().WorldRotation() * speed : speed;
    object().SetWorldPosition(object().WorldPosition() + way * FrameTime::Scaled());
}

void MatchHeight::OnAfterFrame() {
    if (!yTarget) return;
    // The exchange yields false just once, so the sideways offset is added a single time, on the
    // first frame that has a target. The next line replaces y, which keeps the height from
    // counting twice.
    Vector3 place = object().WorldPosition() + (std::exchange(isShifted, true) ? Vector3(0) : offset);
    place.y = yTarget->WorldPosition().y + offset.y;
    object().SetWorldPosition(place);
}

void RandomSmoothMover::PickNewTarget() {
    targetPosition = (centerReference ? *centerReference : object()).WorldPosition() + RandomInBall() * sphereRadius;
}

// The first pick is the starting place, the second the place to fly to.
void RandomSmoothMover::OnStart() {
    PickNewTarget();
    object().SetWorldPosition(targetPosition);
    PickNewTarget();
}

void RandomSmoothMover::OnFrame() {
    float seconds = FrameTime::Scaled();
    Vector3 way = DirectionOf(targetPosition - object().WorldPosition());
    // Without a direction there is nothing to turn to. The cap stops the turn from overshooting on
    // a long frame: at turnSpeed 2, a frame of 0.6 seconds would ask for 1.2 of the way.
    if (way != Vector3(0))
        object().SetWorldRotation(
            glm::slerp(object().WorldRotation(), LookRotation(way), std::min(turnSpeed * seconds, 1.f)));
    object().SetWorldPosition(object().WorldPosition() + object().WorldRotation() * Z_AXIS * moveSpeed * seconds);
    timer += seconds;
    if (timer <= timeToChangeTarget && glm::distance(object().WorldPosition(), targetPosition) >= 1) return;
    PickNewTarget();
    timer = 0;
}

}   // namespace game
