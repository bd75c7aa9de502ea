#pragma once

#include "engine/base/Vector.h"

namespace engine {

// What lies beyond the end of a path: its start again, the way back, or nothing more.
enum class PathEnd { Loop, Reverse, Stop };

// A smooth way through space, made of cubic Bezier pieces. Places on it are found by the distance from its start, so
// that whatever follows it keeps an even pace.
class Path {
public:
    Path() = default;
    // An anchor, two handles, an anchor, two handles and so on to the last anchor.
    static Path Bezier(std::vector<Vector3> points);
    // The spline through these points. A closed one comes back to the first without a corner.
    static Path Through(std::span<const Vector3> anchors, bool isClosed);

    const std::vector<Vector3>& ControlPoints() const { return controls; }
    float Length() const { return distances.back(); }
    size_t PointCount() const { return distances.size(); }   // the number of points by which the path is measured

    Vector3 PointAt(float distance, PathEnd end = PathEnd::Loop) const;
    Vector3 DirectionAt(float distance, PathEnd end = PathEnd::Loop) const;     // towards the end, also on the way back
    Quaternion RotationAt(float distance, PathEnd end = PathEnd::Loop) const;   // along the path, and upright

    // A parameter runs from 0 to 1 with the same share for each piece, whatever its length: anchors lie at even steps.
    Vector3 PointAtParameter(float parameter) const;
    // Fills a line with points from the start to the end, at even steps of the parameter.
    void Sample(std::span<Vector3> line) const;

private:
    float ParameterAt(float distance, PathEnd end) const;

    std::vector<Vector3> controls;
    std::vector<float> distances{0};   // from the start, at even steps of the parameter
};

}   // namespace engine
