#pragma once

#include "engine/base/Vector.h"
#include "tree/nodes/TileState.h"

namespace game {

// A generator that the player knows, in units of the tree.
struct LandmarkPlace {
    engine::Vector2 place;
    float radius;      // the lens's, from near by
    float nameWidth;   // the width of the name at a size of 1
};

// How large each landmark is drawn, so that neither the round tiles nor their names overlap. Where there isn't room for
// all names, the first places get theirs. `pixel` is how many units of the tree one unit of the UI covers.
std::vector<Landmark> ArrangeLandmarks(std::span<const LandmarkPlace> places, float pixel);

// The place that the name of a landmark covers.
engine::Rect NameArea(const LandmarkPlace& place, const Landmark& landmark);

}   // namespace game
