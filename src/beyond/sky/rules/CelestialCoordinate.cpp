/*
 * Turns right ascension and declination into decimal degrees, joins them into a direction of
 * length 1, and stretches that by the converted distance to get a position.
 */
#include "beyond/sky/rules/CelestialCoordinate.h"

#include "beyond/sky/rules/Units.h"

using Quill::Util::DVector3;

namespace game {

double ConvertArcUnits(double hours, double minutes, double seconds, bool forceZeroNegative) {
    // The sign of the hours carries over to minutes and seconds: -5, 30, 0 gives -5.5, not -4.5.
    // Only at 0 hours does the flag decide.
    bool isNegative = hours < 0 || (hours == 0 && forceZeroNegative);
    return hours + (isNegative ? -1 : 1) * (minutes / 60 + seconds / 3600);
}

DVector3 ConvertAngleDistToPosition(double aroundDegrees, double upDegrees, double distance) {
    double around = glm::radians(aroundDegrees), up = glm::radians(upDegrees);
    return DVector3(std::cos(up) * std::sin(around), std::sin(up), std::cos(up) * std::cos(around)) * distance;
}

double ConvertHourAngleToAngle(const HourAngle& rightAscension) {
    const auto& [hours, mins, sec, forceZeroNegative] = rightAscension;
    return ConvertArcUnits(hours, mins, sec, forceZeroNegative) * 15;
}

double ConvertDMSToAngle(const DMSAngle& declination) {
    constexpr double OBLIQUITY = 23.44;
    const auto& [degrees, mins, sec, forceZeroNegative] = declination;
    double up = glm::radians(ConvertArcUnits(degrees, mins, sec, forceZeroNegative));
    // Scales the sine rather than the angle, which keeps the sign: 30° becomes asin(0.5 * 0.917),
    // about 27.3°.
    return glm::degrees(std::asin(std::sin(up) * std::cos(glm::radians(OBLIQUITY))));
}

DVector3 CelestialCoordinate::Direction() const {
    return ConvertAngleDistToPosition(ConvertHourAngleToAngle(rightAscension), ConvertDMSToAngle(declination), 1);
}

DVector3 CelestialCoordinate::ConvertToPosition() const {
    return Direction() * UnitsManager::ConvertToEngineUnit(nullptr, BaseUnit::Meters, units, dist);
}

}   // namespace game
