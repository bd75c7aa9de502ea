#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class OrbitBindings;
class OrbitalConfig;

// Spins a body about its tilted axis as the sky's time runs, and keeps its reference plane turned into its orbit.
// Period and tilt come from an OrbitalConfig, if there is one; the objects that turn from the OrbitBindings.
class RotationMotionAboutAxis final : public engine::Component {
public:
    engine::Ref<OrbitalConfig> optConfig;   // the one beside this component, if null
    engine::Ref<engine::SceneObject> targetTransform, referenceTransform;
    engine::Ref<engine::SceneObject> parentReferencePlane, scaleTransform;   // those of the OrbitBindings, if null
    double siderealRotationPeriod = 0;                                       // 0: the body doesn't turn
    double orbitalPeriod = 0;   // added to the period, if there is no OrbitalConfig
    std::string rotationPeriodUnits = "h";
    float axialTiltDegrees = 0, argumentOfObliquityDegrees = 0;
    double uStart = 0;
    bool useCustomAxis = false;
    engine::Vector3 customAxis{0, 1, 0};
    bool ignoreSpaceTime = false;
    bool tidalLockFix = false;   // a tidally locked body always shows its parent exactly the same face

    static engine::Quaternion CalcRotationPrefix(float axialTiltDeg, float argumentOfObliquityDeg);
    engine::Quaternion GetRotationPrefix() const {
        return CalcRotationPrefix(axialTiltDegrees, argumentOfObliquityDegrees);
    }
    void Sync();

    // -- Called in each frame: Spin before the moons are placed, the others after all bodies are

    void Spin();
    bool TryTidalLockFix();
    void DoDrawGizmos() const;

    void OnCreate() override;

private:
    const engine::SceneObject* ParentPlane() const;

    engine::Ref<OrbitBindings> bindings;
    double enginePeriod = 0;
    double turns = 0;   // the part of the present turn, from 0 to 1
    bool bWarnOnce_tidal = true;
    bool bLateSyncOnce = true;   // a period that is set after this component was added counts, too
};

}   // namespace game
