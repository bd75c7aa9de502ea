/*
 * Moves objects a little each frame. SinMovement and FloatObject work out the whole place from a
 * wave, so nothing adds up. Swim sets the swimmer beside its pivot and turns the pivot step by
 * step. Wander walks towards a random heading and picks another when its timer runs out.
 */
#include "presentation/effects/motion/Movers.h"

#include "engine/base/RandomPlaces.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

void SinMovement::OnFrame() {
    Vector3 way = turnsAxis ? object().WorldRotation() * axis : axis;
    object().SetPosition(strPos + way * range * FrameTime::Wave(speed));
}

void FloatObject::OnFrame() {
    object().SetPosition((floatZ ? Z_AXIS : Y_AXIS) * amplitude * FrameTime::Wave(frequency, delay * frequency));
}

void Swim::OnFrame() {
    if (!pivot || !shark) return;
    shark->SetPosition({-pivotDistance, 0, 0});
    Vector3 outwards = DirectionOf(shark->WorldPosition() - pivot->WorldPosition());
    // The cross product gives the tangent of the circle: outwards (-1, 0, 0) and up (0, 1, 0) give
    // (0, 0, -1). The pivot's negative turn below carries the swimmer that way.
    shark->SetWorldRotation(LookRotation(glm::cross(outwards, object().WorldRotation() * Y_AXIS)));
    pivot->SetPosition({0, bobHeight * FrameTime::Wave(bobSpeed), 0});
    TurnInPlace(*pivot, AboutAxis(Y_AXIS, -rotSpeed * FrameTime::Scaled()));
}

// -- Wanderers

const Vector3& Wander::Home() { return strPos ? *strPos : strPos.emplace(object().Position()); }

void Wander::OnStart() { NewHeadingRoutine(); }

void Wander::NewHeadingRoutine() {
    Vector3 way = 4.f * (keepsDepth ? RandomInDisc() : RandomInBall());
    // With no height added, the heading lies level with home.
    if (flat) way.y = 0;
    heading = Home() + way;
}

// Home stores the place on its first use, before the move, so the roaming stays centred on the old
// place.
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
    // A step that would reach the heading lands exactly on it, which stops jitter there and spares
    // DirectionOf a zero vector. At speed 0.5 a frame of 0.02 seconds moves 0.01.
    object().SetPosition(glm::length(way) <= step ? heading : object().Position() + DirectionOf(way) * step);
    TurnModel();
}

void Wander::TurnModel() {
    if (!model) {
        if (!object().Children().empty()) model = object().Child(0);
        return;
    }
    // This points from the heading back to the object, or to the model's own local place when
    // slerping. At the heading it has no direction to offer, and the model keeps its rotation.
    Vector3 back = DirectionOf((slerping ? model->Position() : object().Position()) - heading);
    float share = std::min(FrameTime::Scaled() * (slerping ? 1 : 2), 1.f);
    if (back != Vector3(0)) model->SetRotation(glm::slerp(model->Rotation(), LookRotation(back), share));
}

}   // namespace game
