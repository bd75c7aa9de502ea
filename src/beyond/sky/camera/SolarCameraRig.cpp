/*
 * Steers the camera around a target in double precision and publishes its true place as the
 * floating origin, while both scene objects stay at the engine's origin. SetNewTarget keeps the
 * picture by taking the present distance as orbitRadius and giving the eye its old view; Update
 * then eases both away. The rotation is held twice, in tOuter and as qBasis * yaw * pitch * roll,
 * and SetRotation brings these two and the origin into line. Update advances the timed moves
 * before it applies them, and `transition` carries the state of a swing from frame to frame.
 */
#include "beyond/sky/camera/SolarCameraRig.h"

#include "beyond/sky/camera/SolarRotator.h"
#include "core/Geometry.h"
#include "core/MathUtil.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "text/NumberFormat.h"

using namespace engine;
using namespace Tarn::Util::MathUtil;

namespace game {

namespace {

constexpr double LEAST_RADIUS = 1e-4;
constexpr float FACING = 0.95f;

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float part) {
    return glm::normalize(glm::slerp(from, to, std::clamp(part, 0.f, 1.f)));
}

float DegreesBetween(const Quaternion& a, const Quaternion& b) {
    // A quaternion and its negative are the same turn, hence abs. Rounding can lift the dot
    // product above 1, where acos gives NaN, hence min.
    return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.f)));
}

}   // namespace

// The radii are declared before `target`, so firstTarget is read before it is moved from. The
// outer object's present rotation becomes the first yaw, pitch and roll.
SolarCameraRig::SolarCameraRig(SceneObject& outer, SceneObject& inner, const SolarCameraStrategy& strategy,
                               SolarTransform firstTarget, double radius)
    : orbitRadius(radius),
      orbitRadiusTarget(std::max(firstTarget.GetPreferredZoomDistance(), radius)),
      tOuter(outer),
      tInner(inner),
      strategy(strategy),
      target(std::move(firstTarget)) {
    RecalcQuatAccumulators();
}

// -- Position

void SolarCameraRig::EnterModel() {
    tInner.SetRotation(NO_TURN);
    FixConstraints();
}

void SolarCameraRig::UpdateFloatingOrigin(const DVector3& bucketPos, const DVector3& useParentedCoords) {
    floatingOriginBase = bucketPos + useParentedCoords;
    FixConstraints();
}

void SolarCameraRig::FixConstraints() {
    Quaternion orbit = tOuter.WorldRotation();
    // While a swing fades in or out, the camera's place lies between the outer object's direction
    // and the eye's.
    if (transition.orbitSwing > 0) orbit = Slerp(orbit, tInner.WorldRotation(), transition.orbitSwing);
    // On the way to a star, the rounding error of a rotation is larger than the planet that the camera is leaving. So
    // the exact direction is kept until the difference could be seen.
    constexpr double UNSEEN = 5e-5;
    DVector3 forward(orbit * Z_AXIS);
    if ((forward - orbitDirection).SqrMagnitude() > UNSEEN * UNSEEN) orbitDirection = forward.Normalized();

    for (SceneObject* part : {&tOuter, &tInner}) part->SetScale(1);
    tOuter.SetWorldPosition(Vector3(0));
    tInner.SetPosition(Vector3(0));
    floatingOriginTarget = floatingOriginBase + target.cameraOffset;
    // The camera's true place is the target less the direction times the radius. It has to be
    // worked out again after each change of base, direction or radius, or the garden is drawn from
    // the old place.
    floatingOrigin = skyState().floatingOrigin = floatingOriginTarget - orbitDirection * orbitRadius;
}

void SolarCameraRig::SetNewTarget(const SolarTransform& newTarget, double newTargetOrbit, bool bInstant) {
    // The eye's view is saved before the outer object turns, since that turn carries the eye
    // along.
    Quaternion look = tInner.WorldRotation();
    DVector3 anchor = newTarget.GetRealSolution() + newTarget.cameraOffset - floatingOrigin;
    target = newTarget;
    floatingOriginBase = target.GetRealSolution();
    orbitRadiusTarget = std::max(target.GetPreferredZoomDistance(), newTargetOrbit);
    // Taking the present distance as radius leaves the camera where it is: 500 from a target that
    // prefers 20, it starts at 500, and Zoom brings it in. A camera on top of its target has no
    // direction, so it gets Forward and the least radius.
    orbitRadius = std::max(bInstant ? orbitRadiusTarget : anchor.Magnitude(), LEAST_RADIUS);
    orbitDirection = anchor.Magnitude() > LEAST_RADIUS ? anchor.Normalized() : DVector3::Forward;

    bool keepsRoll = target.useRotationFix || !target.GetConfigSceneObject();
    Vector3 up = keepsRoll ? look * Y_AXIS : IsUpsideDown() ? -Y_AXIS : Y_AXIS;
    // Comes after `target` is set, because it looks for the target's body, and before SetRotation,
    // because a leftover orbitSwing would mix the eye's direction into the camera's place.
    TriggerTransitionFlag();
    SetRotation(LookRotation(orbitDirection.ToVec3(), up));
    bInstant ? tInner.SetRotation(NO_TURN) : tInner.SetWorldRotation(look);
}

// -- Rotation

// Yaw, pitch and roll are read back from the new orientation, or the next frame would undo it.
void SolarCameraRig::SetRotation(const SolarRotator& rotator) {
    tOuter.SetRotation(rotator.GetQuaternion());
    RecalcQuatAccumulators();
    FixConstraints();
}

void SolarCameraRig::SetRotationEuler(const Vector3& degrees) { SetRotation(SolarRotator(degrees)); }

void SolarCameraRig::Turn(const Quaternion& turn, bool aboutParentAxes) {
    SetRotation(SolarRotator(tOuter.Rotation()).ApplyRotation(turn, aboutParentAxes));
}

void SolarCameraRig::SetRotationBasis(const Quaternion& basis) {
    // Yaw, pitch and roll are left alone. With useSepQuatStrat, the next SyncRot therefore carries
    // the camera along with the new basis.
    qBasis = strategy.enableEulerBasisFix ? glm::normalize(basis) : NO_TURN;
}

void SolarCameraRig::RecalcQuatAccumulators() {
    // The basis is taken out first, so that qBasis * yaw * pitch * roll gives the outer rotation
    // again. SyncRot and ApplyCameraSpin multiply in that same order.
    localOrientEuler = EulerAngles(glm::inverse(qBasis) * tOuter.Rotation());
    yaw = AboutAxis(Y_AXIS, localOrientEuler.y);
    pitch = AboutAxis(X_AXIS, localOrientEuler.x);
    roll = AboutAxis(Z_AXIS, localOrientEuler.z);
}

void SolarCameraRig::SyncRot() {
    if (strategy.useSepQuatStrat) tOuter.SetRotation(glm::normalize(qBasis * yaw * pitch * roll));
    FixConstraints();
}

bool SolarCameraRig::IsUpsideDown() const { return (roll * Y_AXIS).y < 0; }

void SolarCameraRig::ApplyCameraSpin(Vector2 degrees, bool isHumanInput) {
    if (glm::dot(degrees, degrees) <= 1e-6f) return;
    if (!strategy.useSepQuatStrat) return Turn(AboutAxis(X_AXIS, -degrees.y) * AboutAxis(Y_AXIS, -degrees.x), false);
    // Also when the camera is upside down, the picture follows the finger.
    Vector2 turn =
        Vector2(strategy.lockXAxis ? 0 : degrees.x, strategy.lockYAxis ? 0 : degrees.y) * (IsUpsideDown() ? -1.f : 1.f);
    pitch = glm::normalize(pitch * AboutAxis(X_AXIS, -turn.y));
    // The sideways turn changes its sign in the very frame that crosses the pole. A pitch of 88
    // degrees plus 4 is read back as 88 with yaw and roll turned by 180, and from then on
    // IsUpsideDown reverses the drag.
    bool isOverThePole = isHumanInput && (pitch * Y_AXIS).y < 0;
    yaw = glm::normalize(yaw * AboutAxis(Y_AXIS, isOverThePole ? turn.x : -turn.x));
    // Read back from this rotation, the roll tells whether the camera is upside down beyond the pole.
    SetRotation(glm::normalize(qBasis * yaw * pitch * roll));
}

// -- Timed moves

CancelQueuedTerm SolarCameraRig::QueueZoomTo(double zoomTarget, float duration, bool bInfinite) {
    // Starts from the radius aimed at, not the present one, so a zoom that is queued during a
    // flight changes where the flight ends.
    return queuedZoom.Reconfigure(zoomTarget, orbitRadiusTarget, 0, duration, bInfinite);
}

CancelQueuedTerm SolarCameraRig::QueueRotation(const Quaternion& step, float duration, bool bInfinite) {
    // ApplyQueuedRotations reads only the delta, which is the whole turn, or the turn in each
    // duration if the move is infinite.
    return queuedRot.Reconfigure(step, tOuter.WorldRotation(), step, duration, bInfinite);
}

CancelQueuedTerm SolarCameraRig::QueueRotation2(const Quaternion& step, float duration, bool bInfinite) {
    return queuedRot2.Reconfigure(step, tOuter.WorldRotation(), step, duration, bInfinite);
}

CancelQueuedTerm SolarCameraRig::QueueEulerLerp(const Vector3& to, const Vector3& mask, float duration,
                                                bool bInfinite) {
    if (bInfinite) LogError("WARN: QueueEulerLerp probably doesn't make sense with infinite operation!");
    // The mask travels in the term's delta.
    return queuedEulerLerp.Reconfigure(to, EulerAngles(tOuter.WorldRotation()), mask, duration, bInfinite);
}

void SolarCameraRig::CancelAllQueued() {
    // A cancelled pan stops where it is: Cancel leaves bJustCompleted false, so
    // ApplyQueuedEulerLerp doesn't jump to the target.
    for (BaseQueuedTerm* term : std::array<BaseQueuedTerm*, 4>{&queuedRot, &queuedRot2, &queuedZoom, &queuedEulerLerp})
        term->Cancel();
}

// -- A frame

void SolarCameraRig::Update(float dt) {
    if (transition.cso) dt *= transition.cso->debugScaleTime;
    // A swing fades in or out within one second.
    transition.orbitSwing = std::clamp(transition.orbitSwing + (transition.isOrbitSwinging ? dt : -dt), 0.f, 1.f);
    KeepRollLevel(dt);
    for (BaseQueuedTerm* term : std::array<BaseQueuedTerm*, 4>{&queuedRot, &queuedRot2, &queuedZoom, &queuedEulerLerp})
        term->AdvanceTimer(dt);
    EaseLook(dt);
    SwingToOrientation(dt);
    // With a target radius of 20, this holds between 18 and 22. It uses the radius of the frame
    // before, since Zoom comes later.
    transition.hasNearlyArrived = std::abs(orbitRadiusTarget - orbitRadius) < 0.1 * orbitRadiusTarget;
    ApplyQueuedRotations(dt);
    ApplyQueuedEulerLerp();
    Zoom(dt);
    // Zoom has changed the radius, so the origin is worked out once more. The last step then reads
    // the facing that Zoom found, and a swing that it arms begins in the next frame.
    FixConstraints();
    TryDoFinalCameraCSOSlerp();
}

// The roll settles upright or upside down, whichever is nearer.
void SolarCameraRig::KeepRollLevel(float dt) {
    float part = dt * strategy.revertRollSlerpRate;
    if (!transition.cso && !skyState().inRankUpCutscene)
        roll = Slerp(roll, IsUpsideDown() ? AboutAxis(Z_AXIS, 180) : NO_TURN, part);
    // Without useSepQuatStrat, SyncRot doesn't write the eased roll to the outer object, and the
    // read-back below discards it.
    SyncRot();
    if (strategy.useSepQuatStrat) return;
    RecalcQuatAccumulators();   // the camera itself keeps its roll
    if (!strategy.autoRevertRoll) return;
    bool isRoll = strategy.revertAxisRoll || std::abs(localOrientEuler.y) > std::abs(localOrientEuler.z);
    SetRotation(Slerp(tOuter.Rotation(), tOuter.Rotation() * glm::inverse(isRoll ? roll : yaw), part));
}

void SolarCameraRig::EaseLook(float dt) {
    constexpr float ARRIVED = 2e-5f;   // a thirtieth of a pixel
    Quaternion look = Slerp(tInner.Rotation(), NO_TURN, dt * tInner_slerpRate);
    // Easing by a share of the rest would take very long to end. The snap to NO_TURN matters
    // because SwingToOrientation finishes only when the eye's rotation passes as identity with a
    // tolerance of 0.
    tInner.SetRotation(glm::length(Vector3(look.x, look.y, look.z)) < ARRIVED ? NO_TURN : look);
}

void SolarCameraRig::SwingToOrientation(float dt) {
    bool swingsAfterwards = transition.style == TransitionStyle::LookZoomOrbit;
    bool swingsOnTheWay = transition.style == TransitionStyle::LookOrbitAndZoom && transition.hasFaced;
    if (!transition.cso || !swingsAfterwards) transition.isOrbitSwinging = false;
    if (transition.style < TransitionStyle::LookZoomNoTransition ||
        transition.style > TransitionStyle::LookOrbitAndZoom)
        LogError("unhandled transition: {}", int(transition.style));
    if (!transition.cso || !transition.isArmed || !(swingsAfterwards || swingsOnTheWay)) return;

    // The orientation is read in each frame, since the body moves.
    Quaternion goal = transition.cso->GetWorldTargetCameraOrientation();
    transition.elapsed += dt;
    // The second formula takes a growing share of what is left: half of it after 4 of 8 seconds,
    // and all of it from the 8th on. After that the camera stays on the goal until the eye has
    // come to rest.
    float part = swingsOnTheWay && strategy.IsUseNewQuaternionStrat() ? dt * strategy.quatLerpRate / transition.duration
                                                                      : transition.elapsed / transition.duration;
    SetRotation(Slerp(tOuter.Rotation(), goal, part));
    if (!IsQuaternionNearEqual(tOuter.Rotation(), goal, 0) || !IsQuaternionIdentity(tInner.Rotation(), 0)) return;
    // This drops orbitSwing to 0 at once. The picture doesn't jump, because the eye and the outer
    // object now point the same way.
    transition = {};
    tInner.SetRotation(NO_TURN);
    SetRotation(goal);
}

void SolarCameraRig::ApplyQueuedRotations(float dt) {
    auto step = [this](const QueuedTerm<Quaternion>& term) {
        // A turn of 90 degrees in 3 seconds gives 3 degrees in a frame of 0.1 seconds.
        Turn(Slerp(NO_TURN, term.delta, term.LastFractionSlice()), true);
    };
    auto isRunning = [](const BaseQueuedTerm& term) { return !term.IsComplete() && term.LastFractionSlice() != 0; };
    if (isRunning(queuedRot) && !strategy.IsUseNewQuaternionStrat()) {
        step(queuedRot);
    } else if (isRunning(queuedRot) && !transition.cso) {
        // Here the duration only decides when the turn ends. At a rate of 0.01, a frame of a
        // sixtieth of a second adds a hundredth of the delta to the yaw. A running swing holds
        // this turn back.
        yaw = yaw * Slerp(NO_TURN, queuedRot.delta, strategy.universeRankUpRotXRate * 60 * dt);
        SetRotation(qBasis * yaw * pitch * roll);
    }
    if (isRunning(queuedRot2)) step(queuedRot2);
}

void SolarCameraRig::ApplyQueuedEulerLerp() {
    using namespace Quill::VectorUtil;
    QueuedTerm<Vector3>& pan = queuedEulerLerp;
    if (pan.IsComplete() && !pan.IsJustComplete()) return;
    Vector3 now = EulerAngles(tOuter.Rotation());
    // The last frame has a slice of 0, so the remainder is made up by going straight to the
    // target. A pan that is still running but has no slice, as after a dt of 0, is dropped where
    // it stands.
    if (pan.IsJustComplete()) {
        SetRotationEuler(Lerp3(now, pan.targetValue, pan.delta));
        pan.Clear();
    } else if (pan.LastFractionSlice() == 0) {
        pan.Clear();
    } else {
        Vector3 change = Lerp3EulerPrepareTC(pan.sourceValue, pan.targetValue);
        SetRotationEuler(Lerp3EulerUsingTC(now, change, pan.delta, pan.LastFractionSlice()));
    }
}

void SolarCameraRig::Zoom(float dt) {
    // Adds a share of the whole way: from 100 to 40 in 2 seconds, a frame of 0.5 seconds adds -15.
    if (!queuedZoom.IsComplete())
        orbitRadiusTarget += queuedZoom.LastFractionSlice() * (queuedZoom.targetValue - queuedZoom.sourceValue);
    orbitRadiusTarget = std::max({orbitRadiusTarget, target.GetMinimumZoomDistance(), 1.0});
    // FacingFactor also updates the facing flags of the transition, so it has to run once in each
    // frame, even when the radius is already right.
    double part = double(dt) * tOuter_orbitDistanceLerpRate * FacingFactor();
    // Starts from the target's radius, so that rounding doesn't lose a radius of 20 beside one of 1e19.
    orbitRadius = orbitRadiusTarget + (orbitRadius - orbitRadiusTarget) * (1 - std::clamp(part, 0.0, 1.0));
    if (std::abs(orbitRadius - orbitRadiusTarget) < LEAST_RADIUS) orbitRadius = orbitRadiusTarget;
}

// 1 while the camera looks straight at its target, and 0 from 18 degrees off.
float SolarCameraRig::FacingFactor() {
    float factor = 1;
    if (lerpControlledByLookAtDot) {
        // The cosine of the angle between the eye and the outer object's forward axis. 0.975 gives
        // a factor of 0.5. With usesBestFacing, the best value so far counts, so the flight
        // doesn't slow down again.
        float dot = (tInner.Rotation() * Z_AXIS).z;
        transition.bestFacing = std::max(transition.bestFacing, dot);
        factor =
            std::clamp(((transition.usesBestFacing ? transition.bestFacing : dot) - FACING) / (1 - FACING), 0.f, 1.f);
    }
    // The factor, not the cosine, is compared here: 0.95 means a cosine of 0.9975, or about 4
    // degrees off.
    transition.isFacing = factor >= FACING;
    transition.hasFaced |= transition.isFacing;
    return factor;
}

// -- Transitions

void SolarCameraRig::TriggerTransitionFlag() {
    // Starting afresh also clears hasFaced and bestFacing, which belong to the former target.
    transition = {.isTriggered = true};
    const SceneObject* body =
        target.GetConfigSceneObject() ? target.GetConfigSceneObject() : target.GetActualTransform();
    auto* cso = body ? body->Get<CustomSolarOrientation>() : nullptr;
    if (!cso || !cso->AppliesNow()) return;
    transition.cso = cso;
    transition.style = cso->useTransition;
}

void SolarCameraRig::OnDragStart() {
    // Earlier in the flight, a drag leaves the transition alone.
    if (transition.hasNearlyArrived) transition = {};
}

void SolarCameraRig::TryDoFinalCameraCSOSlerp() {
    constexpr float LEAST_SECONDS = 8, SECONDS_A_DEGREE_AFTERWARDS = 0.001f, SECONDS_A_DEGREE_ON_THE_WAY = 0.2f;
    bool hasArrived =
        transition.style == TransitionStyle::LookZoomOrbit && transition.isFacing && transition.hasNearlyArrived;
    // LookOrbitAndZoom is armed in the first Update, though SwingToOrientation still waits until
    // the camera has faced its target. LookZoomOrbit waits here for both facing and arrival.
    if (!transition.isTriggered || !(hasArrived || transition.style == TransitionStyle::LookOrbitAndZoom)) return;
    transition.isTriggered = false;
    if (!transition.cso) return;
    transition.isArmed = true;
    transition.isOrbitSwinging = hasArrived;
    transition.usesBestFacing = !hasArrived;
    float degrees = DegreesBetween(transition.cso->GetWorldTargetCameraOrientation(), tOuter.WorldRotation());
    // On the way, 120 degrees take 24 seconds. Afterwards even 180 degrees come to only 0.18, so
    // the minimum of 8 applies.
    transition.duration =
        std::max(LEAST_SECONDS, degrees * (hasArrived ? SECONDS_A_DEGREE_AFTERWARDS : SECONDS_A_DEGREE_ON_THE_WAY));
}

// -- For tools

void SolarCameraRig::PrintState(std::string_view msg, bool bLocal) const {
    LogError("{}{}Outer:\n{}\n\nInner:\n{}\n\n", msg, msg.empty() ? "" : ": \n", TransformToString(tOuter, bLocal),
             TransformToString(tInner, bLocal));
}

void SolarCameraRig::PrintCSO() const {
    LogError("CSO? {}, name={}", transition.cso ? "True" : "False",
             transition.cso ? transition.cso->object().name : "<null>");
}

std::string SolarCameraRig::TransformToString(const SceneObject& part, bool bLocal) {
    auto number = [](float value) { return FormatInvariant(value, "N3"); };
    auto write = [=](const Vector3& values) {
        return fmt::format("({}, {}, {})", number(values.x), number(values.y), number(values.z));
    };
    char space = bLocal ? 'L' : 'W';
    Matrix world = part.WorldMatrix();
    // In world space, the scale is read from the lengths of the matrix's columns.
    Vector3 scale =
        bLocal ? part.Scale() : Vector3(glm::length(world[0]), glm::length(world[1]), glm::length(world[2]));
    return fmt::format("{0}Pos: {1}\n{0}Rot: {2}\n{0}{3}\n", space,
                       write(bLocal ? part.Position() : part.WorldPosition()),
                       write(EulerAngles(bLocal ? part.Rotation() : part.WorldRotation())),
                       IsUniform(scale) ? "USc: " + number(scale.x) : "Sca: " + write(scale));
}

Vector3 SolarCameraRig::FixEuler(const Vector3& degrees) {
    // Each angle is shifted by one full turn at most: 190 becomes -170, but 560 becomes 200.
    return {FixEulerAxis(degrees.x), FixEulerAxis(degrees.y), FixEulerAxis(degrees.z)};
}

float SolarCameraRig::Angle2DUnscaledDeg(float xDeg, float yDeg) {
    // Below this length the direction would be mere rounding noise, so it counts as 0.
    return glm::length(glm::radians(Vector2(xDeg, yDeg))) > 1e-5f ? glm::degrees(std::atan2(yDeg, xDeg)) : 0;
}

bool SolarCameraRig::IsUniform(const Vector3& scale) {
    constexpr float UNSEEN = 1e-4f;
    // All three pairs are compared, since closeness doesn't carry over: 1, 1.00008 and 1.00016
    // pass the first two tests and fail the third.
    return AreWithin(scale.x, scale.y, UNSEEN) && AreWithin(scale.y, scale.z, UNSEEN) &&
           AreWithin(scale.x, scale.z, UNSEEN);
}

}   // namespace game
