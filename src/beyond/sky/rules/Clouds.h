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

// How the specks of a cloud are placed. Every form has its middle at the origin and is about one unit across;
// docs/sky.md describes the forms.
struct CloudRecipe {
    enum class Form { Ball, Core, Fill, Shell, Ring, Disc, Arm, Cone, Lobes, Path, Web };
    static std::optional<Form> FormNamed(std::string_view name);

    Form form = Form::Ball;
    int count = 100;
    float size = 0.01f;
    engine::Color inner, outer;   // the colours at the middle, or the start, and at the edge
    float thick = 0.1f;
    float from = 0, to = 1;   // the part of an arm, in radii
    // How far currents move the specks, and how many currents there are across the cloud.
    float wisp = 0, wispScale = 4;
    float holes = 0, holeScale = 6;   // the part of the cloud that is left out, and how many holes there are across it
    std::vector<engine::Vector4> via;   // the points of a path, with a radius each
    uint64_t seed = 1;
};

std::vector<Speck> ScatterCloud(const CloudRecipe& recipe);

// The light of the Milky Way as it is seen from the Earth. Longitude 0 is the middle of the Milky Way; both angles are
// in degrees.
engine::Color GalacticGlow(float longitude, float latitude);

}   // namespace game
