#include "presentation/effects/motion/Movers.h"

#include <numbers>

#include "engine/base/RandomPlaces.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

void SinMovement::OnFrame() {
    Vector3 way = turnsAxis ? object().WorldRotation() * axis : axis;
    object().SetPosition(strPos + way * range * FrameTime::Wave(speed));
}

void SinScaler::OnFrame() {
    timer += FrameTime::Scaled();
    float more = range * float(std::sin(timer * speed));
    object().SetScale(baseScale + Vector3(more, more, 0));
}

void FloatObject::OnFrame() {
    object().SetPosition((floatZ ? Z_AXIS : Y_AXIS) * amplitude * FrameTime::Wave(frequency, delay * frequency));
}

void CircleAround::OnFrame() {
    angle += RotateSpeed * FrameTime::Scaled();
    object().SetPosition({centre + Radius * Vector2(std::sin(angle), std::cos(angle)), 0});
}

void ConnectingRod::OnFrame() {
    turns += rotationsPerSecond * FrameTime::Scaled();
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
    Vector3 place = object().WorldPosition() + (std::exchange(isShifted, true) ? Vector3(0) : offset);
    place.y = yTarget->WorldPosition().y + offset.y;
    object().SetWorldPosition(place);
}

void Swim::OnFrame() {
    if (!pivot || !shark) return;
    shark->SetPosition({-pivotDistance, 0, 0});
    Vector3 outwards = DirectionOf(shark->WorldPosition() - pivot->WorldPosition());
    shark->SetWorldRotation(LookRotation(glm::cross(outwards, object().WorldRotation() * Y_AXIS)));
    pivot->SetPosition({0, bobHeight * FrameTime::Wave(bobSpeed), 0});
    TurnInPlace(*pivot, AboutAxis(Y_AXIS, -rotSpeed * FrameTime::Scaled()));
}

// -- Wanderers

const Vector3& Wander::Home() { return strPos ? *strPos : strPos.emplace(object().Position()); }

void Wander::OnStart() { NewHeadingRoutine(); }

void Wander::NewHeadingRoutine() {
    Vector3 way = 4.f * (keepsDepth ? RandomInDisc() : RandomInBall());
    if (flat) way.y = 0;
    heading = Home() + way;
}

void Wander::StartingOffset() { object().SetPosition(Home() + RandomInBall() * 2.5f); }

void Wander::OnFrame() {
    if (timer > directionChangeInterval) {
        NewHeadingRoutine();
        timer = 0;
        directionChangeInterval = float(engine::random().Range(3.0, 8.0));
        speed = float(engine::random().Range(0.2, 0.5));
    }
    timer += FrameTime::Scaled();
    Vector3 way = heading - object().Position();
    float step = speed * FrameTime::Scaled();
    object().SetPosition(glm::length(way) <= step ? heading : object().Position() + DirectionOf(way) * step);
    TurnModel();
}

void Wander::TurnModel() {
    if (!model) {
        if (!object().Children().empty()) model = object().Child(0);
        return;
    }
    Vector3 back = DirectionOf((slerping ? model->Position() : object().Position()) - heading);
    float share = std::min(FrameTime::Scaled() * (slerping ? 1 : 2), 1.f);
    if (back != Vector3(0)) model->SetRotation(glm::slerp(model->Rotation(), LookRotation(back), share));
}

void RandomSmoothMover::PickNewTarget() {
    targetPosition = (centerReference ? *centerReference : object()).WorldPosition() + RandomInBall() * sphereRadius;
}

void RandomSmoothMover::OnStart() {
    PickNewTarget();
    object().SetWorldPosition(targetPosition);
    PickNewTarget();
}

void RandomSmoothMover::OnFrame() {
    float seconds = FrameTime::Scaled();
    Vector3 way = DirectionOf(targetPosition - object().WorldPosition());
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
