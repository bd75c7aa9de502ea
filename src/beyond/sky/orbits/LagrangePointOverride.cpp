/*
 * Computes where a body stands on the line through a planet and its sun, with an optional loop
 * around that point. Both places come from the registry as true positions, and the lengths are
 * converted through small caches. The loop takes its phase from the body's OrbitMotion, so the
 * orbit's clock must keep running although its position isn't used.
 */
#include "beyond/sky/orbits/LagrangePointOverride.h"

#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "beyond/sky/rules/KeplerSolver.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void LagrangePointOverride::OnCreate() {
    if (!l2ReferencePlanet)
        LogWarning("LagrangeOverride: missing ref planet!: {}\nThis LagrangePointOverride will not function.",
                   object().name);
    if (!Get<OrbitBindings>()) LogError("Missing Satellite's OrbitBindings for: {}", object().name);
    // Without an OrbitMotion the point on the line still works, but Loop() adds nothing.
    orbMot = Get<OrbitMotion>();
    if (!orbMot) LogError("LagrangeOverride: No orbitmotion to notify!");
}

double LagrangePointOverride::UnitsCache::Evaluate(BaseUnit baseUnit, const std::string& fromUnits,
                                                   double fromMeasurement) {
    // An empty `last` differs from every key, so the first call always converts.
    if (last != std::tie(baseUnit, fromUnits, fromMeasurement)) {
        last.emplace(baseUnit, fromUnits, fromMeasurement);
        engineDist = UnitsManager::ConvertToEngineUnit(nullptr, baseUnit, fromUnits, fromMeasurement);
    }
    return engineDist;
}

std::optional<DVector3> LagrangePointOverride::CalculateTargetPoint(SolarRegistry& registry) {
    if (!l2ReferencePlanet || whichPoint == LagrangePoint::LDisabled) return std::nullopt;
    if (whichPoint < LagrangePoint::LDisabled || whichPoint > LagrangePoint::L3) {
        LogError("Unhandled Lagrange Point: {}", int(whichPoint));
        return std::nullopt;
    }
    if (!l2ReferenceOther) l2ReferenceOther = SunFinderHack::GetInstance();
    if (!l2ReferenceOther) LogError("l2ReferenceOther still null!: {}", object().name);
    auto placeOf = [&](SceneObject* body) {
        // A body without an entry counts as being at the garden's origin.
        const SolarGardenObject* entry = registry.ResolveSGO(body, true);
        return entry ? entry->GetParentedSolution() : DVector3();
    };
    DVector3 planet = placeOf(l2ReferencePlanet.Get()), other = placeOf(l2ReferenceOther.Get());
    // If the two bodies coincide there is no line to normalize, so a fixed direction stands in.
    DVector3 outwards = (planet - other).Magnitude() > 1e-5 ? (planet - other).Normalized() : DVector3::Right;
    DVector3 facing = whichPoint == LagrangePoint::L2 ? outwards : -outwards;
    double distance = cacheEngineDistance.Evaluate(BaseUnit::Meters, l2Units, l2Dist);
    // L1 and L3 both face against `outwards`, but start from different bodies. With the sun at 0,
    // the planet at 100 and a distance of 10, L1 is at 90, L2 at 110 and L3 at -10.
    return (whichPoint == LagrangePoint::L3 ? other : planet) + facing * distance + Loop(facing);
}

// The loop's plane follows the body's rotation of the frame before.
DVector3 LagrangePointOverride::Loop(const DVector3& facing) {
    SceneObject* body =
        enableVertical && orbMot && orbMot->Bindings() ? orbMot->Bindings()->rotationTarget.Get() : nullptr;
    if (!body) return {};
    // Whole orbits must count here, not just the phase. At 2.3 loops in an orbit, going back to
    // phase 0 would make the body jump by 0.3 of a loop. vertPhi is in radians.
    double phase = vertPhi + orbMot->Revolutions() * vertFrequency * KeplerSolver::TwoPi;
    double slant = glm::radians(vertAngleDeg);
    Vector3 up = body->WorldRotation() * Y_AXIS, forward = body->WorldRotation() * Z_AXIS;
    // A slant of 0 swings the body along its up axis, and 90 degrees swings it along up x forward.
    DVector3 across = DVector3(up) * std::cos(slant) + DVector3(glm::cross(up, forward)) * std::sin(slant);
    // The quarter turn about `up` leaves the forward axis across the line, provided `up` is at
    // right angles to it. With no slant, the next call's loop then circles the line instead of
    // running along it.
    if (fixDirection) body->SetWorldRotation(AboutAxis(up, 90) * LookRotation(-facing.ToVec3(), up));
    return (across * std::cos(phase) + DVector3(forward) * (vertForwardRatio * std::sin(phase))) *
           cacheVertAmplitude.Evaluate(BaseUnit::Meters, vertUnits, vertAmplitude);
}

}   // namespace game
