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

DVector3 CelestialCoordinate::Direction() const {
    constexpr double OBLIQUITY = 23.44;
    double up = std::asin(std::sin(glm::radians(declination.ConvertArcUnits())) * std::cos(glm::radians(OBLIQUITY)));
    return ConvertAngleDistToPosition(rightAscension.ConvertArcUnits() * 15, glm::degrees(up), 1);
}

DVector3 CelestialCoordinate::ConvertToPosition() const {
    return Direction() * UnitsManager::ConvertToEngineUnit(nullptr, BaseUnit::Meters, units, dist);
}

}   // namespace game
