#pragma once

#include "core/Geometry.h"

namespace game {

// A slanted loop for things that circle without an orbit.
struct Ellipse {
    float xAxis = 5, yAxis = 3;   // the radii across the ground
    float zAxis = 3;              // the radius upwards
    engine::Vector3 offset{0};

    // The place after this part of a round.
    engine::Vector3 Evaluate(float part) const {
        float angle = part * AngleUtil::TwoPi;
        return offset + engine::Vector3(xAxis * std::sin(angle), zAxis * std::cos(angle), yAxis * std::cos(angle));
    }
};

}   // namespace game
