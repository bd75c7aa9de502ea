/*
 * Connects the ellipse of an OrbitalConfig with the OrbitMotion on the same object. OnEnable finds
 * both and hands this path to the motion, which can then ask it for a phase at a time and for the
 * position at a phase. The config owns all numbers; nothing is cached here but the reference to
 * it.
 */
#include "beyond/sky/orbits/OrbitalPaths.h"

#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/rules/KeplerSolver.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

// -- Ellipses

void KeplerOrbit::OnEnable() {
    orbCfg = Get<OrbitalConfig>();
    if (!orbCfg) {
        LogError("KeplerOrbit: missing OrbitalConfig script: {}", object().name);
        return SetEnabled(false);
    }
    // The config may not have been created yet, and the period read below would then still be its
    // default of 1.
    orbCfg->EnsureReady();
    auto* motion = Get<OrbitMotion>();
    if (!motion) return LogError("null orbitMot!");
    motion->SetOrbitalPath(this);
    motion->invertTrailDir = orbCfg->OrbitalPeriod() >= 0;
}

DVector3 KeplerOrbit::SolveOrbitAtU(double u, bool bFromMeanAnomaly) {
    if (!orbCfg) {
        LogError("missing orbCfg!: {}", object().name);
        return {};
    }
    return KeplerSolver::SolvePosition3D(u, bFromMeanAnomaly, orbCfg->eccentrity, orbCfg->SemiMajorAxisRadius(),
                                         orbCfg->SemiMinorAxisRadius(), orbCfg->GetSemiMajorAxisDir(),
                                         orbCfg->GetSemiMinorAxisDir());
}

double KeplerOrbit::GetOrbitalPeriod() const { return orbCfg ? orbCfg->OrbitalPeriod() : 1; }
double KeplerOrbit::GetRotationalPeriod() const { return orbCfg ? orbCfg->RotationalPeriod() : 1; }

double KeplerOrbit::SolveUAtTime(double fromTime, double toTime, double fromU) {
    double period = GetOrbitalPeriod();
    // The result isn't wrapped: a period of 10, times 2 and 17 and a phase of 0.25 give 1.75. A
    // negative period runs the phase backwards, and a period of 0 leaves it where it was.
    return period == 0 ? fromU : fromU + (toTime - fromTime) / period;
}

}   // namespace game
