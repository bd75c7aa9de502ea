#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class OrbitBindings;
class OrbitalConfig;

// Spins a body about its tilted axis as the sky's time runs, and keeps its reference plane turned into its orbit. With
// an OrbitalConfig beside it, that has the period and the tilt; with OrbitBindings, they have the objects.
class RotationMotionAboutAxis final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> targetTransform, referenceTransform;
    double siderealRotationPeriod = 0;   // nothing turns with 0
    std::string rotationPeriodUnits = "h";
    float axialTiltDegrees = 0, argumentOfObliquityDegrees = 0;
    double uStart = 0;
    bool useCustomAxis = false;
    engine::Vector3 customAxis{0, 1, 0};
    bool ignoreSpaceTime = false;
    bool tidalLockFix = false;   // a locked body shows its parent exactly the same face

    static engine::Quaternion CalcRotationPrefix(float axialTiltDeg, float argumentOfObliquityDeg);
    void Sync();

    // -- The steps of a solve: before the orbits of its moons, and when all bodies are placed

    void Spin();
    bool TryTidalLockFix();

    void OnCreate() override;

private:
    void DoDrawGizmos() const;

    engine::Ref<OrbitalConfig> optConfig;
    engine::Ref<OrbitBindings> bindings;
    double enginePeriod = 0;
    double turns = 0;   // since the start, without the whole ones
    engine::Quaternion prefix{1, 0, 0, 0};
    bool bWarnOnce_tidal = true;
};

}   // namespace game
