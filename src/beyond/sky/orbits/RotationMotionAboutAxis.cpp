/*
 * Turns a body by a phase that grows with the frame's time and wraps after one turn. OnCreate
 * finds the config, the bindings and the objects to turn; Sync takes over period, start phase and
 * tilt. Spin then advances the phase, turns the reference plane into the orbit and writes the
 * target's rotation. TryTidalLockFix may replace that rotation with one worked out from positions,
 * so it has to run after the bodies are placed.
 */
#include "beyond/sky/orbits/RotationMotionAboutAxis.h"

#include "beyond/sky/debug/DebugVis.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "presentation/SceneBehaviours.h"

using namespace engine;

namespace game {

Quaternion RotationMotionAboutAxis::CalcRotationPrefix(float axialTiltDeg, float argumentOfObliquityDeg) {
    // The right factor acts first: the axis is tilted about X, then the tilt is swung about Y to
    // its direction.
    return AboutAxis(Y_AXIS, -argumentOfObliquityDeg) * AboutAxis(X_AXIS, -axialTiltDeg);
}

void RotationMotionAboutAxis::OnCreate() {
    // The axis must have a direction to be of use for a rotation; a zero result is replaced by Z
    // below, not by the field's default of Y.
    customAxis = DirectionOf(customAxis);
    if (customAxis == Vector3(0)) {
        LogError("Bad customAxis: {}", object().name);
        customAxis = Z_AXIS;
    }
    if (!optConfig) optConfig = Get<OrbitalConfig>();
    // With a config the bindings are those of the config's object, which may be another object
    // than this one.
    bindings = optConfig ? optConfig->Get<OrbitBindings>() : Get<OrbitBindings>();
    if (bindings) {
        // The target of the bindings replaces one that was set by hand, while the next two fields
        // are filled only if they are null.
        targetTransform = bindings->rotationTarget;
        if (!referenceTransform) referenceTransform = bindings->referencePlane;
        if (!scaleTransform) scaleTransform = bindings->scaleTarget;
    }
    Sync();
}

const SceneObject* RotationMotionAboutAxis::ParentPlane() const {
    if (parentReferencePlane) return parentReferencePlane.Get();
    return bindings ? bindings->ParentReferencePlane() : nullptr;
}

void RotationMotionAboutAxis::Sync() {
    if (optConfig) {
        optConfig->EnsureReady();
        enginePeriod = optConfig->RotationalPeriod();
        uStart = optConfig->uRotationT0;
        axialTiltDegrees = optConfig->rotationObliquityToOrbitDegrees;
        argumentOfObliquityDegrees = optConfig->rotationArgumentOfObliquityDegrees;
    } else {
        // The exchange clears orbitalPeriod so that a further Sync doesn't add it again: 20 and 4
        // give 24, and the next call leaves 24.
        siderealRotationPeriod += std::exchange(orbitalPeriod, 0);
        enginePeriod =
            UnitsManager::ConvertToEngineUnit(nullptr, BaseUnit::Seconds, rotationPeriodUnits, siderealRotationPeriod);
    }
}

void RotationMotionAboutAxis::Spin() {
    // With a config its fields are read again in each frame; without one, only the first Spin does
    // so.
    if (std::exchange(bLateSyncOnce, false) || optConfig) Sync();   // the settings may have changed
    if (enginePeriod == 0) return;
    double speed = (ignoreSpaceTime ? 1 : SpaceTime::Speed()) * PerObjectTimeScale::Of(object());
    turns += clocks().DeltaTime() * speed / enginePeriod;
    // Keeps the phase within one turn in both directions: 1.2 becomes 0.2, and -0.2 from a
    // negative period becomes 0.8. A small phase also loses less when the angle is narrowed to
    // float.
    turns -= std::floor(turns);
    if (referenceTransform) {
        const SceneObject* parentPlane = ParentPlane();
        Quaternion orbit = optConfig ? optConfig->GetReferencePlaneLocalOrientation() : Quaternion(1, 0, 0, 0);
        // The orbit's orientation is relative to the parent's plane; without a parent it is taken
        // in world axes.
        referenceTransform->SetWorldRotation(parentPlane ? parentPlane->WorldRotation() * orbit : orbit);
    }
    if (!targetTransform) return;
    // A phase of 0.25 and a uStart of 0.5 give -270 degrees.
    auto degrees = float(-360 * (turns + uStart));
    // The body spins about its own Y first and is tilted afterwards. A custom axis takes the place
    // of the tilt, too.
    targetTransform->SetRotation(useCustomAxis ? AboutAxis(customAxis, degrees)
                                               : GetRotationPrefix() * AboutAxis(Y_AXIS, degrees));
}

bool RotationMotionAboutAxis::TryTidalLockFix() {
    if (!tidalLockFix || !optConfig || !optConfig->isTidallyLocked || !referenceTransform || !targetTransform)
        return false;
    const SceneObject* parentPlane = ParentPlane();
    if (!parentPlane) {
        if (std::exchange(bWarnOnce_tidal, false)) LogError("Tidal lock: Missing parent ref plane!: {}", object().name);
        return false;
    }
    // A found parent arms the warning again, so each loss of the parent is reported once and not
    // in every frame.
    bWarnOnce_tidal = true;
    // The direction to the parent is brought into the frame of the reference plane, where only its
    // x and z count. A parent along +X gives atan2(1, 0), a quarter turn that brings the body's +Z
    // round to face it.
    Vector3 way = glm::inverse(referenceTransform->WorldRotation()) *
                  (parentPlane->WorldPosition() - referenceTransform->WorldPosition());
    targetTransform->SetRotation(glm::angleAxis(std::atan2(way.x, way.z), Y_AXIS));
    return true;
}

// Draws three directions: up in the garden, up in the orbit, and the body's axis.
void RotationMotionAboutAxis::DoDrawGizmos() const {
    auto info = DebugVisUtil::TryDebugVis(&object(), DebugVisConstants::RotationMotionAboutAxis, DebugVisUtil::FlagA);
    if (!info || !targetTransform) return;
    Vector3 place = targetTransform->WorldPosition();
    const SceneObject* plane = scaleTransform ? scaleTransform.Get() : referenceTransform.Get();
    Quaternion orbit = (plane ? *plane : object()).WorldRotation();
    DebugVisUtil::DrawRay(place, Y_AXIS * info->debugLength2, info->visColorC);
    DebugVisUtil::DrawRay(place, orbit * Y_AXIS * info->debugLength, info->visColorA);
    DebugVisUtil::DrawRay(place, orbit * GetRotationPrefix() * Y_AXIS * info->debugLength, info->visColorB);
}

}   // namespace game
