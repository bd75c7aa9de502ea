#pragma once

#include "core/DVector3.h"

namespace game {

// The first value has the sign of the whole angle; for "-0" there is forceZeroNegative.
struct HourAngle {
    double hours = 0, mins = 0, sec = 0;
    bool forceZeroNegative = false;
};
struct DMSAngle {
    int degrees = 0;
    double mins = 0, sec = 0;
    bool forceZeroNegative = false;
};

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

// Hours or degrees with a fraction.
double ConvertArcUnits(double hours, double minutes, double seconds, bool forceZeroNegative);
// Both in degrees.
double ConvertHourAngleToAngle(const HourAngle& rightAscension);
double ConvertDMSToAngle(const DMSAngle& declination);   // scaled down

Quill::Util::DVector3 ConvertAngleDistToPosition(double aroundDegrees, double upDegrees, double distance);

}   // namespace game
