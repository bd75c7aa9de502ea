#pragma once

#include "beyond/sky/orbits/OrbitalPaths.h"

namespace game {

// A straight way across a ring around the parent, chosen at random. At the end of the way the body is gone.
class SolarChordPath final : public engine::Component, public IOrbitalPath {
public:
    std::string distanceUnits = "Gm";
    double minStartRadius = 500, maxStartRadius = 550;
    double minEndRadius = -1, maxEndRadius = -1;   // below 0, the radius at the end is the one at the start
    double minAngleDiff = 45, maxAngleDiff = 135;
    double minSpeed = 10, maxSpeed = 20;
    std::string findEcclipticGoId = "s_sol";            // the object whose axes span the plane of the path
    engine::Vector3 xBasis{1, 0, 0}, zBasis{0, 0, 1};   // used without such an object
    bool bInvertTrailDir = false;

    DVector3 SolveOrbitAtU(double u, bool) override { return DVector3::LerpClamped(worldStart, worldEnd, u); }
    double SolveUAtTime(double fromTime, double toTime, double fromU) override;
    bool IsClosed() const override { return false; }
    void HandleOrbitalU(double u) override;

    void OnCreate() override;

private:
    DVector3 worldStart, worldEnd;
    double period = 0;
};

}   // namespace game
