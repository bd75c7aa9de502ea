#pragma once

#include "engine/figures/BoundingBox.h"
#include "engine/render/Mesh.h"

namespace engine {

// How far a point is from a surface; negative inside.
using Field = std::function<float(const Vector3&)>;

// The direction in which the field grows fastest, as seen over a length of `step`.
Vector3 NormalOf(const Field& field, const Vector3& point, float step);

// The closed surface of a field that lies within the bounds, with a vertex in each cube of side `cell` that it crosses.
Mesh MeshOfField(const Field& field, const BoundingBox& bounds, float cell);

// A copy with at most so many triangles, or more where the surface would otherwise move by more than `tolerance`. Where
// colours change, more triangles are kept. Blend shapes are left out.
Mesh Simplified(const Mesh& mesh, size_t triangles, float tolerance);

// The sizes in which a figure is drawn: for cards, near, in crowds, and as a speck or a shadow.
struct FigureSize {
    size_t triangles;
    float pixels;   // the next size serves where the figure's diagonal is shorter than this
    bool isForCrowds;
};
constexpr FigureSize FIGURE_SIZES[] = {{20'000, 300, false}, {3'000, 90, false}, {600, 64, true}, {200, 0, true}};

// The first of the meshes, with each leading to the next as the coarser one. Null if it is empty.
std::shared_ptr<const Mesh> ChainSizes(std::array<Mesh, std::size(FIGURE_SIZES)> sizes, float diagonal);

}   // namespace engine
