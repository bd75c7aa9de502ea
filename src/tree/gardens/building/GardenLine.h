#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {
class DataNode;
}

namespace game {
class ItemInfo;
}

// Reads the words of a line in a garden's file. A wrong word is reported.
namespace game::GardenLine {

engine::Color ColorAt(const engine::DataNode& line, size_t word);
float FloatAt(const engine::DataNode& line, size_t word, float missing = 0);
engine::Vector2 PlaceAt(const engine::DataNode& line, size_t word);   // the place's x and z
ItemInfo* ItemOf(const engine::DataNode& line);   // the item that the line's first word names; null if there is none
bool NamesModel(const engine::DataNode& line, size_t word);   // whether the word names a figure or a template
bool NamesSound(const engine::DataNode& line, size_t word);

}   // namespace game::GardenLine
