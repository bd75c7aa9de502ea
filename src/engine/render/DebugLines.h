#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

// Thin lines in the world that show for the frame in which they are asked for: axes, rays, the paths of moving things.
namespace engine::DebugLines {

void Line(const Vector3& from, const Vector3& to, const Color& color);
void WireCube(const Vector3& middle, float edge, const Color& color);
void WireSphere(const Vector3& middle, float radius, const Color& color);

struct Piece {
    Vector3 from, to;
    Color color;
};
std::span<const Piece> OfThisFrame();

}   // namespace engine::DebugLines
