#pragma once

#include "engine/base/Vector.h"

// The places where the glass nodes of the terminus chamber float, and the lines between them.
namespace game::ChamberShape {

using Points = std::vector<engine::Vector3>;
using Edge = std::pair<size_t, size_t>;   // the places of the two ends in the list, the lower first

constexpr float RADIUS = 16, CUBE_EDGE = 12, LOOSE_RADIUS = 10;

Points FibonacciSphere(int numPoints, float radius);   // evenly spread, from the bottom up
Points MakeCube(float edge);
Points Ring(int numPoints, float radius);   // a horizontal ring

// Two points around the origin are joined if each is among the six nearest of the other.
std::vector<Edge> SphereEdges(const Points& points);
std::vector<Edge> CubeEdges(const Points& corners);
Points Arc(const engine::Vector3& from, const engine::Vector3& to, int numPoints);   // an arc along the sphere

}   // namespace game::ChamberShape
