#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class OrbitMotion;
class SolarRegistry;

// Holds a body on the line through a planet and its sun instead of on an orbit, where it may swing in a slow loop.
class LagrangePointOverride final : public engine::Component {
public:
    enum class LagrangePoint : int { LDisabled, L1, L2, L3 };   // before the planet, behind it, behind the sun

    LagrangePoint whichPoint = LagrangePoint::LDisabled;
    double l2Dist = 1500000;
    std::string l2Units = "outer_moon_km";
    engine::Ref<engine::SceneObject> l2ReferencePlanet, l2ReferenceOther;   // the other is the Sun, if none

    bool enableVertical = false;   // the loop
    double vertAmplitude = 250000;
    std::string vertUnits = "outer_moon_km";
    double vertFrequency = 2.3;   // loops in one orbit of the body
    double vertPhi = 0, vertForwardRatio = 1.25, vertAngleDeg = 0;
    bool fixDirection = true;   // it faces along the line

    // None leaves the body on its orbit.
    std::optional<DVector3> CalculateTargetPoint(SolarRegistry& registry);

    void OnCreate() override;

private:
    DVector3 Loop(const DVector3& facing) const;

    engine::Ref<OrbitMotion> orbMot;
    double engineDistance = 0, engineAmplitude = 0;
};

}   // namespace game
