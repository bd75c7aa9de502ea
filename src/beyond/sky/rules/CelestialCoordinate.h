#pragma once

#include "core/DVector3.h"

namespace game {

// Hours or degrees with their minutes and seconds. The first carries the sign, unless it is 0.
struct ArcAngle {
    double whole = 0, mins = 0, sec = 0;
    bool forceZeroNegative = false;

    double ConvertArcUnits() const;
};
using HourAngle = ArcAngle;
using DMSAngle = ArcAngle;

// A place in the sky as astronomers write it. Right ascension 0 lies along +z, 6 hours along +x.
struct CelestialCoordinate {
    HourAngle rightAscension;
    DMSAngle declination;
    double dist = 0;
    std::string units{};

    // Declinations are pressed towards the plane of the planets: the pole stands 66.56° above it.
    Quill::Util::DVector3 Direction() const;
    Quill::Util::DVector3 ConvertToPosition() const;   // in units of the engine
};

Quill::Util::DVector3 ConvertAngleDistToPosition(double aroundDegrees, double upDegrees, double distance);

}   // namespace game
