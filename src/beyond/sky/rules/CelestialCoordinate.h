#pragma once

#include "core/DVector3.h"

namespace game {

// Hours or degrees with their minutes and seconds. `whole` has the sign; for "-0" there is forceZeroNegative.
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

    // Declinations are scaled down: the pole stands only 66.56° above the plane of the planets.
    Quill::Util::DVector3 Direction() const;
    Quill::Util::DVector3 ConvertToPosition() const;   // in units of the engine
};

// Both in degrees.
double ConvertHourAngleToAngle(const HourAngle& rightAscension);
double ConvertDMSToAngle(const DMSAngle& declination);   // scaled down

Quill::Util::DVector3 ConvertAngleDistToPosition(double aroundDegrees, double upDegrees, double distance);

}   // namespace game
