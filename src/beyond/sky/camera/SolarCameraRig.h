#pragma once

#include "beyond/sky/camera/CustomSolarOrientation.h"
#include "beyond/sky/camera/QueuedTerm.h"
#include "beyond/sky/camera/SolarTransform.h"

namespace game {

class SolarRotator;

// Settings for the turns of the solar camera. The garden's view has them, and the rig reads them at every use.
struct SolarCameraStrategy {
    bool useNewQuatStrat = false;   // the rig takes the player's drags itself, and queued turns go about the basis
    bool disableQuaternionCameraInUniverseRankUp = false;
    bool useSepQuatStrat = true;   // yaw, pitch and roll are kept apart
    bool lockXAxis = false, lockYAxis = false;
    bool enableEulerBasisFix = true;                      // yaw, pitch and roll are measured in the basis
    bool autoRevertRoll = false, revertAxisRoll = true;   // only without useSepQuatStrat
    float quatLerpRate = 30, revertRollSlerpRate = 1;
    float universeRankUpRotXRate = 0.01f;   // the part of a queued turn in each sixtieth of a second

    bool IsUseNewQuaternionStrat() const {
        return useNewQuatStrat && !(disableQuaternionCameraInUniverseRankUp && skyState().inRankUpCutscene);
    }
};

// The camera of the solar garden never leaves the engine's origin: the rig works out the camera's true position, and
// the garden is moved by that. The camera stands `orbitRadius` from its target, along the forward axis of the outer
// object. The inner object is the eye, which may look elsewhere for a while after the target has changed.
class SolarCameraRig {
public:
    SolarCameraRig(engine::SceneObject& outer, engine::SceneObject& inner, const SolarCameraStrategy& strategy,
                   SolarTransform target, double orbitRadius);

    double orbitRadius, orbitRadiusTarget;
    float tOuter_orbitDistanceLerpRate = 1, tInner_slerpRate = 2;   // per second
    bool lerpControlledByLookAtDot = true;                          // the camera flies only once it looks at its target
    void ConfigureAnimationRates(float lerp, float slerp, bool controlledByLookAtDot) {
        tOuter_orbitDistanceLerpRate = lerp;
        tInner_slerpRate = slerp;
        lerpControlledByLookAtDot = controlledByLookAtDot;
    }

    void Update(float dt);

    // -- Position

    const SolarTransform& GetTarget() const { return target; }
    // Unless the change is instant, the picture stays as it is: the camera turns and flies there in the frames that
    // follow.
    void SetNewTarget(const SolarTransform& newTarget, double newTargetOrbit, bool bInstant);
    // To be called with the target's present position.
    void UpdateFloatingOrigin(const DVector3& bucketPos, const DVector3& useParentedCoords);
    const DVector3& GetFloatingOrigin() const { return floatingOrigin; }
    const DVector3& GetFloatingOriginTarget() const { return floatingOriginTarget; }
    void EnterModel();

    // -- Rotation

    void SetRotationEuler(const engine::Vector3& degrees);
    void SetRotationBasis(const engine::Quaternion& basis);
    void ApplyCameraSpin(engine::Vector2 degrees, bool isHumanInput);

    // -- Timed moves, one of each kind at a time

    CancelQueuedTerm QueueZoomTo(double zoomTarget, float duration, bool bInfinite);
    CancelQueuedTerm QueueRotation(const engine::Quaternion& step, float duration, bool bInfinite);
    CancelQueuedTerm QueueRotation2(const engine::Quaternion& step, float duration, bool bInfinite);
    // Angles whose mask is 0 stay.
    CancelQueuedTerm QueueEulerLerp(const engine::Vector3& target, const engine::Vector3& mask, float duration,
                                    bool bInfinite);
    void CancelAllQueued();

    // -- The swing to the side from which a body wants to be seen (CustomSolarOrientation)

    void TriggerTransitionFlag();
    void OnDragStart();   // ends the swing, once the camera has nearly arrived
    bool IsInTransition() const { return bool(transition.cso); }

    // --- For tests and tools

    // Write the places, turns and scales of both objects into the log, and the orientation that the camera swings to.
    void PrintState(std::string_view msg, bool bLocal) const;
    static std::string TransformToString(const engine::SceneObject& part, bool bLocal);

    static float FixEulerAxis(float degrees) {
        return degrees > 180 ? degrees - 360 : degrees <= -180 ? degrees + 360 : degrees;
    }
    static engine::Vector3 FixEuler(const engine::Vector3& degrees);
    static float Angle2DUnscaledDeg(float xDeg, float yDeg);   // the direction of a turn about two axes
    static bool AreWithin(float a, float b, float epsilon) { return std::abs(a - b) < epsilon; }
    static bool IsUniform(const engine::Vector3& scale);

    // --- Called by nobody today

    void DumpState(std::string_view msg) const { PrintState(msg, true); }
    void PrintCSO() const;
    static engine::Vector2 FixEuler2D(engine::Vector2 degrees) { return engine::Vector2(FixEuler({degrees, 0})); }

private:
    struct Transition {
        engine::Ref<CustomSolarOrientation> cso;
        TransitionStyle style = TransitionStyle::LookZoomNoTransition;
        bool isTriggered = false;   // the swing is due, but can't begin yet
        bool isArmed = false;
        bool isFacing = false, hasFaced = false, hasNearlyArrived = false;
        bool usesBestFacing = false;
        float bestFacing = 0;
        float elapsed = 0, duration = 0;
        // The camera's place follows from where the eye looks, not from the outer object.
        bool isOrbitSwinging = false;
        float orbitSwing = 0;   // how much isOrbitSwinging counts, from 0 to 1: it begins and ends gently
    };

    void FixConstraints();
    void SetRotation(const SolarRotator& rotator);
    void Turn(const engine::Quaternion& turn, bool aboutParentAxes);
    void RecalcQuatAccumulators();
    void SyncRot();
    bool IsUpsideDown() const;

    void KeepRollLevel(float dt);
    void EaseLook(float dt);
    void SwingToOrientation(float dt);
    void ApplyQueuedRotations(float dt);
    void ApplyQueuedEulerLerp();
    void Zoom(float dt);
    float FacingFactor();
    void TryDoFinalCameraCSOSlerp();

    engine::SceneObject &tOuter, &tInner;
    const SolarCameraStrategy& strategy;
    SolarTransform target;
    DVector3 floatingOriginBase, floatingOriginTarget, floatingOrigin;
    DVector3 orbitDirection = DVector3::Forward;   // more exact than a rotation

    static constexpr engine::Quaternion NO_TURN{1, 0, 0, 0};
    engine::Quaternion yaw = NO_TURN, pitch = NO_TURN, roll = NO_TURN, qBasis = NO_TURN;
    engine::Vector3 localOrientEuler{0};

    QueuedTerm<engine::Quaternion> queuedRot, queuedRot2;
    QueuedTerm<double> queuedZoom;
    QueuedTerm<engine::Vector3> queuedEulerLerp;
    Transition transition;
};

}   // namespace game
