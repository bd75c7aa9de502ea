#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class OrbitalConfig;

// The path of a moving body. The phase `u` is the part of the path that the body has covered.
class IOrbitalPath {
public:
    virtual ~IOrbitalPath() = default;

    // With `bFromMeanAnomaly` even steps of `u` take equal times.
    virtual DVector3 SolveOrbitAtU(double u, bool bFromMeanAnomaly) = 0;
    virtual double SolveUAtTime(double fromTime, double toTime, double fromU) = 0;
    virtual double GetUOrbitOffset() const { return 0; }   // always 0, so nobody adds it
    virtual bool IsClosed() const = 0;                     // after a phase of 1 the path begins again
    virtual void HandleOrbitalU(double) {}                 // called in every frame
};

// The ellipse of the OrbitalConfig beside it.
class KeplerOrbit final : public engine::Component, public IOrbitalPath {
public:
    DVector3 SolveOrbitAtU(double u, bool bFromMeanAnomaly) override;
    double SolveUAtTime(double fromTime, double toTime, double fromU) override;
    bool IsClosed() const override { return true; }

    OrbitalConfig* Config() const { return orbCfg.Get(); }
    double GetOrbitalPeriod() const;      // 1 without a Config
    double GetRotationalPeriod() const;   // the same
    static bool IsBadNumber(double number) { return !std::isfinite(number); }

    void OnEnable() override;   // the body follows this path from now on

private:
    engine::Ref<OrbitalConfig> orbCfg;
};

}   // namespace game
