#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace game {

// One star, or one puff of gas or dust.
struct Speck {
    engine::Vector3 position{0};
    float size = 0;
    engine::Color color;
};

// How specks are strewn. Every form lies around the origin and is about one unit across; docs/sky.md describes them.
struct CloudRecipe {
    enum class Form { Ball, Core, Fill, Shell, Ring, Disc, Arm, Cone, Lobes, Path, Web };
    static std::optional<Form> FormNamed(std::string_view name);

    Form form = Form::Ball;
    int count = 100;
    float size = 0.01f;
    engine::Color inner, outer;   // from the middle, or the start, to the edge
    float thick = 0.1f;
    float from = 0, to = 1;             // the part of an arm, in radii
    float wisp = 0, wispScale = 4;      // how far currents carry the specks, and how many there are across
    float holes = 0, holeScale = 6;     // how much of it is torn away
    std::vector<engine::Vector4> via;   // of a path: places with a radius
    uint64_t seed = 1;
};

std::vector<Speck> ScatterCloud(const CloudRecipe& recipe);

// The light of the Milky Way as it is seen from the Earth. Longitude 0 is its middle; both are in degrees.
engine::Color GalacticGlow(float longitude, float latitude);

}   // namespace game
