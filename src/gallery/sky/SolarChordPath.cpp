/*
 * Draws two random points on a ring and moves a body along the straight line between them.
 * OnCreate fixes both ends and the period, and then gives the path to the OrbitMotion beside it.
 * From then on time becomes a share u of the way, u becomes a place, and the body is destroyed
 * once u reaches 1.
 */
#include "gallery/sky/SolarChordPath.h"

#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/rules/KeplerSolver.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void SolarChordPath::OnCreate() {
    Random& dice = engine::random();
    if (maxAngleDiff <= minAngleDiff) LogError("bad angles: {} >= {}", minAngleDiff, maxAngleDiff);
    double angleStart = dice.Range(0.0, KeplerSolver::TwoPi);
    // The second angle lies ahead of the first or behind it with equal chance. With the defaults
    // they are 45 to 135 degrees apart.
    double angleEnd = angleStart + glm::radians(dice.Range(minAngleDiff, maxAngleDiff)) * (dice.Chance(0.5) ? 1 : -1);
    if (minEndRadius < 0) minEndRadius = minStartRadius;
    if (maxEndRadius < 0) maxEndRadius = maxStartRadius;
    if (const SceneObject* plane = FindLoadedObject(findEcclipticGoId)) {
        xBasis = plane->WorldRotation() * X_AXIS;
        zBasis = plane->WorldRotation() * Z_AXIS;
    }

    UnitsManager::CachedEngineUnit unit(nullptr, BaseUnit::Meters, distanceUnits);
    auto pointAt = [&](double angle, double least, double most) {
        DVector3 way =
            DVector3(DirectionOf(xBasis)) * std::cos(angle) + DVector3(DirectionOf(zBasis)) * std::sin(angle);
        return way * unit.ConvertToUnitUnits(dice.Range(least, most));
    };
    worldStart = pointAt(angleStart, minStartRadius, maxStartRadius);
    worldEnd = pointAt(angleEnd, minEndRadius, maxEndRadius);
    constexpr double ALL_BUT_FOR_EVER = 9e7;
    double speed = unit.ConvertToUnitUnits(dice.Range(minSpeed, maxSpeed));
    // Two ends at radius 500 and 90 degrees apart lie about 707 apart, so a speed of 10 gives a
    // period of about 70.7.
    period = speed < 0 ? ALL_BUT_FOR_EVER : (worldEnd - worldStart).Magnitude() / speed;   // infinite at a speed of 0

    if (auto* motion = Get<OrbitMotion>()) {
        motion->SetOrbitalPath(this);
        motion->invertTrailDir = bInvertTrailDir;
        motion->disableTrail = true;
    }
}

double SolarChordPath::SolveUAtTime(double fromTime, double toTime, double fromU) {
    // A way of no length has a period of 0. It counts as finished at once, which also avoids a
    // division by zero.
    return period <= 0 ? 1 : fromU + (toTime - fromTime) / period;
}

void SolarChordPath::HandleOrbitalU(double u) {
    if (u >= 1) object().Destroy();
}

}   // namespace game
