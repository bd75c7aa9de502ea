#pragma once

namespace engine {
class DataNode;
class SceneObject;
}   // namespace engine

namespace game {

// Puts a garden together, hidden, from its description; docs/gardens.md has the form. A line that names an unknown
// item, figure or view is reported with its file and line, and left out.
engine::SceneObject& BuildGarden(engine::SceneObject& world, const engine::DataNode& description);

}   // namespace game
