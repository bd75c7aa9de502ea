/*
 * Builds chains of cubic Bezier pieces and finds places on them by distance. Through turns its
 * anchors into control points for Bezier, which measures the curve once into a table of running
 * lengths. ParameterAt looks a distance up in that table, and PointAtParameter turns the answer
 * into a point. The table starts with a single 0, so an empty path has length 0 and lies at the
 * origin.
 */
#include "engine/motion/Path.h"

#include "engine/motion/Hermite.h"
#include "engine/motion/Turns.h"

namespace engine {

Path Path::Bezier(std::vector<Vector3> points) {
    constexpr size_t STEPS_PER_PIECE = 24;
    Path path;
    path.controls = std::move(points);
    // Four points make one piece and 24 steps, seven make 48. Fewer than four make none, and the
    // length stays 0.
    size_t steps = path.controls.empty() ? 0 : (path.controls.size() - 1) / 3 * STEPS_PER_PIECE;
    Vector3 last = path.PointAtParameter(0);
    for (size_t step = 1; step <= steps; ++step) {
        Vector3 point = path.PointAtParameter(float(step) / float(steps));
        path.distances.push_back(path.distances.back() + glm::distance(std::exchange(last, point), point));
    }
    return path;
}

Path Path::Through(std::span<const Vector3> anchors, bool isClosed) {
    if (isClosed && anchors.size() > 1 && anchors.front() == anchors.back())
        anchors = anchors.first(anchors.size() - 1);
    if (anchors.empty()) return {};
    auto count = int(anchors.size());
    auto at = [&](int i) { return anchors[size_t(isClosed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    // A sixth of the way between the neighbours: for anchors at 0, 6 and 12 the middle one has its
    // handles at 4 and 8.
    auto handle = [&](int i) { return (at(i + 1) - at(i - 1)) / 6.f; };
    std::vector<Vector3> points{at(0)};
    for (int i = 0; i < (isClosed ? count : count - 1); ++i)
        points.insert(points.end(), {at(i) + handle(i), at(i + 1) - handle(i + 1), at(i + 1)});
    return Bezier(std::move(points));
}

Vector3 Path::PointAtParameter(float parameter) const {
    if (controls.size() < 4) return controls.empty() ? Vector3(0) : controls[0];
    size_t pieces = (controls.size() - 1) / 3;
    float along = std::clamp(parameter, 0.f, 1.f) * float(pieces);
    // At the very end `along` equals the number of pieces; the last piece is used then, with t =
    // 1.
    size_t piece = std::min(size_t(along), pieces - 1);
    const Vector3* p = &controls[piece * 3];
    return Hermite(p[0], 3.f * (p[1] - p[0]), p[3], 3.f * (p[3] - p[2]), along - float(piece));
}

void Path::Sample(std::span<Vector3> line) const {
    auto steps = float(std::max<size_t>(line.size(), 2) - 1);
    for (size_t i = 0; i < line.size(); ++i) line[i] = PointAtParameter(float(i) / steps);
}

float Path::ParameterAt(float distance, PathEnd end) const {
    float length = Length();
    if (length <= 0) return 0;
    if (end == PathEnd::Loop) distance = glm::mod(distance, length);
    // With a length of 10, a distance of 12 becomes 10 - |12 - 10| = 8.
    if (end == PathEnd::Reverse) distance = length - std::abs(glm::mod(distance, 2 * length) - length);
    // The entry found is greater than the distance and the first entry is 0, so there is one
    // before it, and the division below is never by 0.
    auto after = std::ranges::upper_bound(distances, std::max(distance, 0.f));
    if (after == distances.end()) return 1;
    float within = (std::max(distance, 0.f) - after[-1]) / (*after - after[-1]);
    return (float(after - distances.begin() - 1) + within) / float(distances.size() - 1);
}

Vector3 Path::PointAt(float distance, PathEnd end) const { return PointAtParameter(ParameterAt(distance, end)); }

Vector3 Path::DirectionAt(float distance, PathEnd end) const {
    // The direction is measured across a short stretch: where a handle lies on its anchor, the curve itself has no
    // slope.
    float parameter = ParameterAt(distance, end), reach = 0.25f / float(distances.size());
    return DirectionOf(PointAtParameter(parameter + reach) - PointAtParameter(parameter - reach));
}

Quaternion Path::RotationAt(float distance, PathEnd end) const { return LookRotation(DirectionAt(distance, end)); }

}   // namespace engine
