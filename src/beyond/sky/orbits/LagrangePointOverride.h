#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "beyond/sky/rules/Units.h"

namespace game {

class OrbitMotion;
class SolarRegistry;

// Holds a body on the line through a planet and its sun instead of on an orbit, where it may swing in a slow loop.
class LagrangePointOverride final : public engine::Component {
public:
    // L1 is before the planet, L2 behind it, L3 behind the sun
    enum class LagrangePoint : int { LDisabled, L1, L2, L3 };

    LagrangePoint whichPoint = LagrangePoint::LDisabled;
    double l2Dist = 1500000;
    std::string l2Units = "outer_moon_km";
    engine::Ref<engine::SceneObject> l2ReferencePlanet, l2ReferenceOther;   // if null, l2ReferenceOther is the Sun

    bool enableVertical = false;   // switches the loop on
    double vertAmplitude = 250000;
    std::string vertUnits = "outer_moon_km";
    double vertFrequency = 2.3;   // loops in one orbit of the body
    double vertPhi = 0, vertForwardRatio = 1.25, vertAngleDeg = 0;
    bool fixDirection = true;   // the body faces along the line

    // A length in units of the engine, which is converted anew only when one of its parts has changed.
    class UnitsCache {
    public:
        double Evaluate(BaseUnit baseUnit, const std::string& fromUnits, double fromMeasurement);

    private:
        std::optional<std::tuple<BaseUnit, std::string, double>> last;
        double engineDist = 0;
    };

    // None if the body stays on its orbit.
    std::optional<DVector3> CalculateTargetPoint(SolarRegistry& registry);

    void OnCreate() override;

private:
    DVector3 Loop(const DVector3& facing);

    engine::Ref<OrbitMotion> orbMot;
    UnitsCache cacheEngineDistance, cacheVertAmplitude;
};

}   // namespace game
