#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace engine {
class DataNode;
class SceneObject;
}   // namespace engine

namespace game {

class GameViewGarden;
struct Terrain;

// Adds the view of a garden that has a class of its own.
using AddGardenView = std::function<GameViewGarden&(engine::SceneObject& garden)>;
// Reads the lines that only this garden has.
using ReadOtherLine =
    std::function<void(const engine::DataNode& line, engine::SceneObject& into, const Terrain& terrain)>;

// Puts a garden together, hidden, from its description; docs/gardens.md has the form. A line that names an unknown
// item, figure, path or view is reported with its file and line, and left out.
engine::SceneObject& BuildGarden(engine::SceneObject& world, const engine::DataNode& description,
                                 const AddGardenView& addView = {}, const ReadOtherLine& readOther = {});
// Builds a garden from a file of content/gardens. A file that can't be read is reported, and gives an object without a
// view.
engine::SceneObject& BuildGardenFile(engine::SceneObject& world, const std::string& file,
                                     const AddGardenView& addView = {});
// Gives a view that is there already, and not set up yet, the items and props of a file.
void FurnishFromFile(engine::SceneObject& view, const std::string& file);

}   // namespace game
