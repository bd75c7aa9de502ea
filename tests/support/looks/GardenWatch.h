#pragma once

#include "engine/base/Vector.h"

namespace engine {
class Figure;
class SceneObject;
}   // namespace engine

namespace game {

// Watches what lives in a garden: whether all of it faces its way, above the ground and near its home.
class GardenWatch {
public:
    using Figures = std::vector<std::pair<std::string, engine::Figure*>>;   // with the names of their kinds

    explicit GardenWatch(const engine::SceneObject& watched) : garden(watched) {}
    void Look(const Figures& figures);
    void ExpectAllWell(std::string_view nameOfGarden) const;

private:
    struct Kind {
        int looks = 0, inGround = 0;
        float ahead = 0;   // how far they went the way that they face
    };
    const engine::SceneObject& garden;
    std::map<const engine::Figure*, engine::Vector3> places;
    std::map<std::string, Kind> kinds;
};

}   // namespace game
