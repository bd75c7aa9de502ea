#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class OrbitalConfig;

// The way of a moving body, in the plane that it is measured in. Its phase `u` is the part of it that lies behind.
class IOrbitalPath {
public:
    virtual ~IOrbitalPath() = default;

    // With `bFromMeanAnomaly` even steps of `u` take equal times.
    virtual DVector3 SolveOrbitAtU(double u, bool bFromMeanAnomaly) = 0;
    virtual double SolveUAtTime(double fromTime, double toTime, double fromU) = 0;
    virtual bool IsClosed() const = 0;       // after a phase of 1 it begins again
    virtual void HandleOrbitalU(double) {}   // told in every frame
};

// The ellipse of the OrbitalConfig beside it.
class KeplerOrbit final : public engine::Component, public IOrbitalPath {
public:
    DVector3 SolveOrbitAtU(double u, bool bFromMeanAnomaly) override;
    double SolveUAtTime(double fromTime, double toTime, double fromU) override;
    bool IsClosed() const override { return true; }

    OrbitalConfig* Config() const { return orbCfg.Get(); }

    void OnCreate() override;

private:
    engine::Ref<OrbitalConfig> orbCfg;
};

// A straight way across a ring around the parent, drawn at random. At its end the body is gone.
class SolarChordPath final : public engine::Component, public IOrbitalPath {
public:
    std::string distanceUnits = "Gm";
    double minStartRadius = 500, maxStartRadius = 550;
    double minEndRadius = -1, maxEndRadius = -1;   // below 0: as at the start
    double minAngleDiff = 45, maxAngleDiff = 135;
    double minSpeed = 10, maxSpeed = 20;
    std::string findEcclipticGoId = "s_sol";            // the body whose axes span its plane
    engine::Vector3 xBasis{1, 0, 0}, zBasis{0, 0, 1};   // without that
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
