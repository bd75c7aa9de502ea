#include "presentation/figures/UtilsGeom4D.h"

#include <bit>

#include "engine/base/Log.h"

namespace game::UtilsGeom4D {

Vector4 Corner(size_t index) {
    auto sign = [=](int bit) { return index >> bit & 1 ? -1.0f : 1.0f; };
    return {sign(3), sign(2), sign(1), sign(0)};
}

const std::vector<std::array<size_t, 2>>& Edges() {
    static const auto edges = [] {
        std::vector<std::array<size_t, 2>> found;
        for (size_t from = 0; from < CORNERS; ++from)
            for (size_t to = from + 1; to < CORNERS; ++to)
                if (std::has_single_bit(from ^ to)) found.push_back({from, to});
        return found;
    }();
    return edges;
}

// The squares of a hypercube. Each belongs to one corner, from which it lies along two of the axes on which that corner
// is positive.
const std::vector<std::array<size_t, 4>>& Faces() {
    static const auto faces = [] {
        std::vector<std::array<size_t, 4>> found;
        for (size_t corner = 0; corner < CORNERS; ++corner)
            for (size_t first = 1; first < CORNERS; first *= 2)
                for (size_t second = first * 2; second < CORNERS; second *= 2)
                    if (!(corner & (first | second)))
                        found.push_back({corner, corner | first, corner | first | second, corner | second});
        return found;
    }();
    return faces;
}

engine::Matrix Rotation(const Angles& degrees) {
    // Each plane turns its second axis towards its first.
    constexpr std::array<std::pair<int, int>, PLANES> AXES = {{{0, 1}, {1, 2}, {2, 0}, {0, 3}, {3, 1}, {3, 2}}};
    engine::Matrix all(1);
    for (size_t plane = 0; plane < PLANES; ++plane) {
        auto [first, second] = AXES[plane];
        engine::Matrix turn(1);
        turn[first][first] = turn[second][second] = std::cos(glm::radians(degrees[plane]));
        turn[second][first] = std::sin(glm::radians(degrees[plane]));
        turn[first][second] = -turn[second][first];
        all *= turn;
    }
    return all;
}

Vector4 Cross4(const Vector4& u, const Vector4& v, const Vector4& w) {
    float a = v.x * w.y - v.y * w.x, b = v.x * w.z - v.z * w.x, c = v.x * w.w - v.w * w.x;
    float d = v.y * w.z - v.z * w.y, e = v.y * w.w - v.w * w.y, f = v.z * w.w - v.w * w.z;
    return {u.y * f - u.z * e + u.w * d, -u.x * f + u.z * c - u.w * b, u.x * e - u.y * c + u.w * a,
            -u.x * d + u.y * b - u.z * a};
}

// A way without a length has no direction: the picture is then nowhere.
static Vector4 DirectionOf(const Vector4& way, const char* fault) {
    if (glm::length(way) == 0) engine::LogError("{}", fault);
    return glm::normalize(way);
}

Eye::Eye(const Vector4& from, const Vector4& up, const Vector4& over) : from(from) {
    d = DirectionOf(-from, "To point and From point are the same.");
    a = DirectionOf(Cross4(up, over, d), "Invalid Up vector.");
    b = DirectionOf(Cross4(over, d, a), "Invalid Over vector.");
    c = Cross4(d, a, b);
}

Vector3 Eye::ProjectParallel(const Vector4& point, float radius) const {
    Vector4 way = point - from;
    return Vector3(glm::dot(way, a), glm::dot(way, b), glm::dot(way, c)) / radius;
}

Vector3 Eye::ProjectPerspective(const Vector4& point, float viewingAngle) const {
    return ProjectParallel(point, std::tan(glm::radians(viewingAngle) / 2) * glm::dot(point - from, d));
}

}   // namespace game::UtilsGeom4D
