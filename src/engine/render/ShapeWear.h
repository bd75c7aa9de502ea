#pragma once

#include "engine/render/Shape.h"

// Burns or tears flat things of the world that are made of shapes, as materials do with meshes. A renderer asks for
// that by these overrides, each from 0 to 1.
namespace engine::ShapeWear {

inline const PropertyId GONE("_Gone");       // how much has burnt away
inline const PropertyId GLITCH("_Glitch");   // how far the thing is torn into bands

// The shapes as the overrides leave them; valid until the next call. `extent` is the sphere around them.
std::span<const Shape> Apply(std::span<const Shape> shapes, const Properties& overrides, const Vector4& extent);

inline bool IsAskedFor(const Properties& overrides) {
    return overrides.Number(GONE) > 0 || overrides.Number(GLITCH) > 0;
}

}   // namespace engine::ShapeWear
