/*
 * Spins and swings objects frame by frame. RotationAxis and FacingRotator add a small turn to the
 * present rotation through the two helpers, SpinObject advances angles of its own, and
 * PingPongSinRotation starts from a stored rotation each time.
 */
#include "presentation/effects/motion/Rotators.h"

#include "core/Constants.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

void TurnInPlace(SceneObject& object, const Quaternion& by) {
    // Multiplying on the right turns about the object's own axes, on the left, as below, about the
    // world's. Normalizing keeps rounding errors from growing over many frames.
    object.SetRotation(glm::normalize(object.Rotation() * by));
}

void TurnInWorld(SceneObject& object, const Quaternion& by) {
    object.SetWorldRotation(glm::normalize(by * object.WorldRotation()));
}

float SpinObject::DeltaTime() const { return useUnscaledTime ? FrameTime::Real() : FrameTime::Scaled(); }

void SpinObject::OnFrame() {
    auto turn = [this] { return useLocalSpace ? object().Rotation() : object().WorldRotation(); };
    // An empty lastTurn differs too, so the first frame takes over the object's starting angles.
    if (lastTurn != turn()) angles = EulerAngles(turn());   // somebody else has turned the object
    // Wrapping works both ways: 370 becomes 10, and -10 becomes 350.
    angles = glm::mod(angles + rotateSpeed * DeltaTime(), 360.f);
    if (useLocalSpace) object().SetRotation(Euler(angles));
    else object().SetWorldRotation(Euler(angles));
    // The rotation is read back because the comparison above is exact, and the object may return
    // it with other rounding.
    lastTurn = turn();
}

void RotationAxis::OnFrame() {
    float factor = boostFactor != 1 && Constants::BOOST_PRODUCTION > 0 ? boostFactor : 1;
    TurnInPlace(object(), AboutAxis(axis, speed * factor * FrameTime::Scaled()));
}

void FacingRotator::OnFrame() {
    float degrees = speed * (usesRealTime ? FrameTime::Real() : FrameTime::Scaled());
    (isInWorld ? TurnInWorld : TurnInPlace)(object(), Euler(object().WorldRotation() * Z_AXIS * degrees));
}

void PingPongSinRotation::OnFrame() {
    // With a dist of 30 the object swings between -30 and 30 degrees from its start.
    object().SetWorldRotation(AboutAxis(Y_AXIS, FrameTime::Wave(speed) * dist) * startRotation);
}

}   // namespace game
