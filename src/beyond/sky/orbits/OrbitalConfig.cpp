/*
 * Turns the settings of an orbit and a spin into engine values: two radii, two periods, two
 * directions and an orientation. Sync works these out and their getters only read the results, so
 * EnsureReady or Sync has to run before the first read. OnCreate settles the start phases and then
 * asks for that first Sync.
 */
#include "beyond/sky/orbits/OrbitalConfig.h"

#include "beyond/sky/orbits/RotationMotionAboutAxis.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void OrbitalConfig::OnCreate() {
    for (double* phase : {&uOrbitT0, &uRotationT0}) {
        if (randomizeUAtStartupIfZero && *phase == 0) *phase = engine::random().Value();
    }
    EnsureReady();
}

void OrbitalConfig::EnsureReady(bool bForce) {
    // Version 0 means that Sync has never run, so repeated calls cost nothing unless bForce is
    // set.
    if (bForce || version == 0) Sync();
}

void OrbitalConfig::LoadOrbitalElements(const OrbitalElements& elements) {
    // Copies the inherited elements alone; spin, tilt and unit names keep their values.
    static_cast<OrbitalElements&>(*this) = elements;
    Sync();
}

Quaternion OrbitalConfig::GetRotationalPrefix() const {
    return RotationMotionAboutAxis::CalcRotationPrefix(rotationObliquityToOrbitDegrees,
                                                       rotationArgumentOfObliquityDegrees);
}

void OrbitalConfig::Sync() {
    ++version;
    if (!conversions) {
        conversions = {{units.Get(), BaseUnit::Seconds, timeUnitOrbit},
                       {units.Get(), BaseUnit::Seconds, timeUnitRotation},
                       {units.Get(), BaseUnit::Meters, distanceUnit}};
    }
    // The rightmost turn acts first: periapsis about Y, then inclination about Z, then the
    // ascending node about Y.
    qReferencePlaneLocal = AboutAxis(Y_AXIS, -float(longitudeOfAscendingNodeDegrees)) *
                           AboutAxis(Z_AXIS, -float(orbitalInclinationDegrees)) *
                           AboutAxis(Y_AXIS, -float(argumentOfPeriapsisDegrees));
    semiMajorAxisDir = DVector3(qReferencePlaneLocal * X_AXIS).Normalized();
    semiMinorAxisDir = DVector3(qReferencePlaneLocal * Z_AXIS).Normalized();

    engineOrbitalPeriod = conversions->orbitalPeriod.ConvertToUnitUnits(orbitalPeriod);
    engineRotationalPeriod =
        isTidallyLocked ? engineOrbitalPeriod : conversions->rotationPeriod.ConvertToUnitUnits(rotationalPeriod);
    engineSemiMajorAxisRadius = conversions->axisDistance.ConvertToUnitUnits(semiMajorAxisRadius);
    // A radius of 10 and an eccentricity of 0.6 give 10 * sqrt(0.64) = 8. Above an eccentricity of
    // 1 the max yields 0 instead of the root of a negative number.
    engineSemiMinorAxisRadius = engineSemiMajorAxisRadius * std::sqrt(std::max(0.0, 1 - eccentrity * eccentrity));
}

}   // namespace game
