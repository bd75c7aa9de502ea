#pragma once

#include "engine/base/Vector.h"
#include "tree/nodes/TileState.h"

namespace game {

// A generator that the player knows, in units of the tree.
struct LandmarkPlace {
    engine::Vector2 place;
    float radius;      // from near by
    float nameWidth;   // at a size of 1
};

// How large each landmark is drawn; `pixel` is how many units of the tree one unit of the UI covers. No lens lies on
// another, and no name on a lens or a name; those that come first get room for their names first.
std::vector<Landmark> ArrangeLandmarks(std::span<const LandmarkPlace> places, float pixel);

// What the name of a landmark covers.
engine::Rect NameArea(const LandmarkPlace& place, const Landmark& landmark);

}   // namespace game
