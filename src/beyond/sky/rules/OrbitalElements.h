#pragma once

namespace game {

// The classical elements of an orbit. Angles are degrees.
struct OrbitalElements {
    double semiMajorAxisRadius = 1, eccentrity = 0;
    double orbitalPeriod = 20;   // below 0 the body runs backwards
    double orbitalInclinationDegrees = 0, longitudeOfAscendingNodeDegrees = 0, argumentOfPeriapsisDegrees = 0;
    double uOrbitT0 = 0;   // unused: a body starts at its OrbitMotion's `orbitProgress`
};

}   // namespace game
