#pragma once

#include "beyond/sky/rules/OrbitalElements.h"
#include "beyond/sky/rules/SkyState.h"
#include "beyond/sky/rules/Units.h"

namespace game {

// A body's orbit and spin in the units of astronomers, and their values in units of the engine. Changed fields take
// effect at the next Sync, a changed tilt at once.
class OrbitalConfig final : public engine::Component, public OrbitalElements {
public:
    std::string distanceUnit = "Gm", timeUnitOrbit = "d", timeUnitRotation = "h";
    engine::Ref<UnitsManager> units;   // null for the global scale

    bool isTidallyLocked = false;   // the body turns once in each orbit
    double rotationalPeriod = 20;
    float rotationObliquityToOrbitDegrees = 0, rotationArgumentOfObliquityDegrees = 0;
    double uRotationT0 = 0;
    bool randomizeUAtStartupIfZero = true;

    void EnsureReady(bool bForce = false);
    void Sync();
    void LoadOrbitalElements(const OrbitalElements& elements);
    int Version() const { return version; }   // the number grows with each Sync

    double SemiMajorAxisRadius() const { return engineSemiMajorAxisRadius; }
    double SemiMinorAxisRadius() const { return engineSemiMinorAxisRadius; }
    double OrbitalPeriod() const { return engineOrbitalPeriod; }
    double RotationalPeriod() const { return engineRotationalPeriod; }
    // Both directions are given in the plane in which the orbit is measured.
    const DVector3& GetSemiMajorAxisDir() const { return semiMajorAxisDir; }
    const DVector3& GetSemiMinorAxisDir() const { return semiMinorAxisDir; }
    const engine::Quaternion& GetReferencePlaneLocalOrientation() const { return qReferencePlaneLocal; }
    engine::Quaternion GetRotationalPrefix() const;   // from the orbit to the body's equator

    void OnCreate() override;

private:
    struct Conversions {
        UnitsManager::CachedEngineUnit orbitalPeriod, rotationPeriod, axisDistance;
    };
    std::optional<Conversions> conversions;
    int version = 0;

    double engineSemiMajorAxisRadius = 1, engineSemiMinorAxisRadius = 1;
    double engineOrbitalPeriod = 1, engineRotationalPeriod = 1;
    DVector3 semiMajorAxisDir = DVector3::Right, semiMinorAxisDir = DVector3::Forward;
    engine::Quaternion qReferencePlaneLocal{1, 0, 0, 0};
};

}   // namespace game
