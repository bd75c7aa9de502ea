#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {
class Mesh;
}

namespace game {

// The round piece of ground that a garden stands on, like a slice cut out of the world. Places are (x, z) from its
// middle.
struct Terrain {
    // A hill, a hollow or, without a height, a patch of another colour. Later features lie on top of earlier ones.
    struct Feature {
        engine::Vector2 place;
        float radius, height;
        engine::Color color;
    };

    float radius = 10;
    engine::Color top, side;
    std::vector<Feature> features;

    float HeightAt(engine::Vector2 place) const;
    engine::Vector3 PointAt(engine::Vector2 place) const { return {place.x, HeightAt(place), place.y}; }
    engine::Color ColorAt(engine::Vector2 place) const;
    // The ground's mesh is made in parts, in this order, each of which fits into a frame's time for loading.
    static constexpr int PARTS = 7;
    void AddPart(engine::Mesh& mesh, int part) const;

private:
    void AddRing(engine::Mesh& mesh, uint32_t ring) const;
    void AddStrata(engine::Mesh& mesh) const;
};

}   // namespace game
