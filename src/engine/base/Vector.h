#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

// The world is left-handed: x to the right, y up, z away from the viewer. Canvases too measure y upwards.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;   // made from (w, x, y, z)
using Matrix = glm::mat4;

// A rectangle from its lowest to its highest corner.
struct Rect {
    Vector2 min{0, 0}, max{0, 0};

    static Rect Of(Vector2 corner, Vector2 size) { return {corner, corner + size}; }
    static Rect Around(Vector2 center, Vector2 size) { return {center - size * 0.5f, center + size * 0.5f}; }

    float Width() const { return max.x - min.x; }
    float Height() const { return max.y - min.y; }
    Vector2 Size() const { return max - min; }
    Vector2 Center() const { return (min + max) * 0.5f; }
    bool IsEmpty() const { return max.x <= min.x || max.y <= min.y; }
    bool Contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
    bool Overlaps(const Rect& r) const {
        return min.x < r.max.x && r.min.x < max.x && min.y < r.max.y && r.min.y < max.y;
    }
    Rect Grown(float by) const { return {min - by, max + by}; }
    Rect Cut(const Rect& by) const { return {glm::max(min, by.min), glm::min(max, by.max)}; }   // may be empty
    bool operator==(const Rect&) const = default;
};

}   // namespace engine
