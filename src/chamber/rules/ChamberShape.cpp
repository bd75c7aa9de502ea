/*
 * Computes the positions of the chamber's nodes around the origin and decides which of them are
 * joined. The edge functions compare directions only, so they work for any radius but need points
 * centred on the origin. An edge holds indices into the list it was made from, so that list must
 * keep its order.
 */
#include "chamber/rules/ChamberShape.h"

#include <numeric>

#include "engine/motion/Turns.h"

using namespace engine;

namespace game::ChamberShape {

namespace {

// The cosine of the angle between the two directions, so a greater value means nearer.
float Nearness(const Vector3& a, const Vector3& b) { return glm::dot(DirectionOf(a), DirectionOf(b)); }

// For each point, `choose` selects the other points to which it wants to be joined. Both ends must want it.
template <class Choose>
std::vector<Edge> MutualEdges(const Points& points, Choose choose) {
    std::vector<std::vector<size_t>> chosen;
    for (size_t i = 0; i < points.size(); ++i) {
        // Starts with all indices except the point's own, and `choose` then strikes out the
        // unwanted ones in place.
        std::vector<size_t>& others = chosen.emplace_back(points.size());
        std::iota(others.begin(), others.end(), 0);
        std::erase(others, i);
        choose(others, [&](size_t other) { return Nearness(points[i], points[other]); });
    }
    std::vector<Edge> edges;
    for (size_t i = 0; i < points.size(); ++i)
        for (size_t other : chosen[i])
            if (other > i && std::ranges::count(chosen[other], i) > 0) edges.emplace_back(i, other);
    return edges;
}

}   // namespace

Points FibonacciSphere(int numPoints, float radius) {
    constexpr float GOLDEN_ANGLE = 2.3999631f;
    Points points;
    for (int i = 0; i < numPoints; ++i) {
        // Heights are the middles of equal bands, so no point sits on a pole: four points get
        // -0.75, -0.25, 0.25 and 0.75.
        float y = (2 * float(i) + 1) / float(numPoints) - 1, girth = std::sqrt(1 - y * y);
        float angle = float(i) * GOLDEN_ANGLE;
        points.push_back(Vector3(std::cos(angle) * girth, y, std::sin(angle) * girth) * radius);
    }
    return points;
}

Points MakeCube(float edge) {
    float h = edge / 2;
    return {{-h, -h, -h}, {h, -h, -h}, {h, h, -h}, {-h, h, -h}, {-h, -h, h}, {h, -h, h}, {h, h, h}, {-h, h, h}};
}

Points Ring(int numPoints, float radius) {
    Points points;
    for (int i = 0; i < numPoints; ++i) {
        float angle = glm::radians(360 * float(i) / float(numPoints));
        points.push_back(Vector3(std::cos(angle), 0, std::sin(angle)) * radius);
    }
    return points;
}

std::vector<Edge> SphereEdges(const Points& points) {
    constexpr size_t NEIGHBOURS = 6;
    return MutualEdges(points, [&](std::vector<size_t>& others, auto nearness) {
        // The sort is stable, so of equally near points the one with the lower index wins.
        std::ranges::stable_sort(others, std::greater(), nearness);
        if (others.size() > NEIGHBOURS) others.resize(NEIGHBOURS);
    });
}

// Seen from the middle of a cube, the ends of an edge lie at an angle whose cosine is a third.
std::vector<Edge> CubeEdges(const Points& corners) {
    return MutualEdges(corners, [](std::vector<size_t>& others, auto nearness) {
        // Diagonals of a face have a cosine of minus a third and opposite corners of -1, so only
        // the three true neighbours remain.
        std::erase_if(others, [&](size_t other) { return std::abs(nearness(other) - 1.f / 3) >= 0.05f; });
    });
}

Points Arc(const Vector3& from, const Vector3& to, int numPoints) {
    Quaternion whole = TurnBetween(from, to);
    Points points;
    for (int i = 0; i < numPoints; ++i) {
        // The fraction runs from 0 to 1 with both ends included, so numPoints must be at least 2.
        // Five points lie at 0, 0.25, 0.5, 0.75 and 1.
        Quaternion part = glm::slerp(Quaternion(1, 0, 0, 0), whole, float(i) / float(numPoints - 1));
        points.push_back(part * DirectionOf(from) * RADIUS);
    }
    return points;
}

}   // namespace game::ChamberShape
