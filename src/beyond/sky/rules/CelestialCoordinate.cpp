#include "beyond/sky/rules/CelestialCoordinate.h"

#include "beyond/sky/rules/Units.h"

using Quill::Util::DVector3;

namespace game {

double ArcAngle::ConvertArcUnits() const {
    bool isNegative = whole < 0 || (whole == 0 && forceZeroNegative);
    return whole + (isNegative ? -1 : 1) * (mins / 60 + sec / 3600);
}

DVector3 ConvertAngleDistToPosition(double aroundDegrees, double upDegrees, double distance) {
    double around = glm::radians(aroundDegrees), up = glm::radians(upDegrees);
    return DVector3(std::cos(up) * std::sin(around), std::sin(up), std::cos(up) * std::cos(around)) * distance;
}

double ConvertHourAngleToAngle(const HourAngle& rightAscension) { return rightAscension.ConvertArcUnits() * 15; }

double ConvertDMSToAngle(const DMSAngle& declination) {
    constexpr double OBLIQUITY = 23.44;
    double up = glm::radians(declination.ConvertArcUnits());
    return glm::degrees(std::asin(std::sin(up) * std::cos(glm::radians(OBLIQUITY))));
}

DVector3 CelestialCoordinate::Direction() const {
    return ConvertAngleDistToPosition(ConvertHourAngleToAngle(rightAscension), ConvertDMSToAngle(declination), 1);
}

DVector3 CelestialCoordinate::ConvertToPosition() const {
    return Direction() * UnitsManager::ConvertToEngineUnit(nullptr, BaseUnit::Meters, units, dist);
}

}   // namespace game
