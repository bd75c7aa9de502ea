#pragma once

#include "engine/base/Vector.h"

// The geometry of a hypercube, and of its picture in three dimensions.
namespace game::UtilsGeom4D {

using engine::Vector3;
using engine::Vector4;

constexpr size_t CORNERS = 16;
Vector4 Corner(size_t index);   // each bit of the index, from the highest, makes one of x, y, z and w negative

const std::vector<std::array<size_t, 2>>& Edges();   // each by its two corners
constexpr size_t FACES = 24;
const std::vector<std::array<size_t, 4>>& Faces();   // the squares, by their corners in turn

enum Plane { XY, YZ, ZX, XW, YW, ZW, PLANES };
using Angles = std::array<float, PLANES>;   // in degrees
// The rotation turns in ZW first, and in XY last.
engine::Matrix Rotation(const Angles& degrees);

Vector4 Cross4(const Vector4& u, const Vector4& v, const Vector4& w);   // the vector at right angles to all three

// An eye in four dimensions, which looks at the origin.
class Eye {
public:
    Eye(const Vector4& from, const Vector4& up, const Vector4& over);

    Vector3 ProjectParallel(const Vector4& point, float radius) const;
    Vector3 ProjectPerspective(const Vector4& point, float viewingAngle) const;

private:
    Vector4 from, a, b, c, d;
};

}   // namespace game::UtilsGeom4D
