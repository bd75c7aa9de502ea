#pragma once

#include "engine/base/Vector.h"

namespace engine {

// The smallest box along the axes that holds all points that were added.
struct BoundingBox {
    Vector3 min{std::numeric_limits<float>::max()}, max{std::numeric_limits<float>::lowest()};

    void Include(const Vector3& point, float radius = 0) {
        min = glm::min(min, point - radius);
        max = glm::max(max, point + radius);
    }
    void Include(const BoundingBox& other) { min = glm::min(min, other.min), max = glm::max(max, other.max); }

    bool IsEmpty() const { return max.x < min.x; }
    Vector3 Size() const { return IsEmpty() ? Vector3(0) : max - min; }
    Vector3 Center() const { return IsEmpty() ? Vector3(0) : (min + max) * 0.5f; }
    float Diagonal() const { return glm::length(Size()); }
};

}   // namespace engine
