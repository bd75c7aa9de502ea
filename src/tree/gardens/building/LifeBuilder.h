#pragma once

#include "core/GameViewID.h"
#include "engine/base/Random.h"
#include "engine/base/Vector.h"
#include "engine/motion/Path.h"

namespace engine {
class DataNode;
class SceneObject;
}   // namespace engine

namespace game {

class GardenObject;
class ItemInfo;
class SpawnOnPlanet;
struct Terrain;

// Reads the lines of a garden that say where the player's items stand.
class LifeBuilder {
public:
    explicit LifeBuilder(std::shared_ptr<const Terrain> terrain) : terrain(std::move(terrain)) {}

    bool facesOutwards = false;   // figures look outwards instead of to the front
    std::optional<std::pair<float, float>> markerDistances;

    void ReadPath(const engine::DataNode& line);
    void ReadItem(const engine::DataNode& line, engine::SceneObject& parent);
    void ReadSpawner(const engine::DataNode& line, SpawnOnPlanet& spawner);

private:
    GardenObject& AddLife(engine::SceneObject& parent, ItemInfo& item, const engine::DataNode& line, size_t index);
    void ReadHabit(const engine::DataNode& line, engine::SceneObject& manager, const std::vector<GardenObject*>& all);
    void Lead(engine::SceneObject& manager, engine::Path path, float size);
    void ReadRows(const engine::DataNode& line, SpawnOnPlanet& spawner);

    std::shared_ptr<const Terrain> terrain;
    std::map<std::string, engine::Path, std::less<>> paths;
    engine::Random dice;   // not shared with others: a garden looks the same at every start
};

}   // namespace game
