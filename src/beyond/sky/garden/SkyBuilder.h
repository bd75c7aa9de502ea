#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class GameViewBeyondGarden;
struct SkyTable;

// Builds the solar garden from its table, hidden, below the object of a controller. The Beyond's items must be there.
GameViewBeyondGarden& BuildSolarGarden(engine::SceneObject& world, const SkyTable& table);

}   // namespace game
