#pragma once

#include "items/ItemDefinition.h"

namespace engine {
class DataFile;
}

namespace game {

// Items as content files write them down; the top of content/items/main.txt describes how.
using ItemRows = std::vector<ItemDefinition>;

// The rows of a file, in its order. A fault is reported with file, line and id; the rest of the row counts.
ItemRows ParseItemRows(const engine::DataFile& file);

// The rows of a file in "content", or of all files of a folder in the order of their names: "items/main.txt" or
// "trees/main". They are read at the first call and stay for the run of the program.
const ItemRows& LoadedItemRows(const std::string& path);

}   // namespace game
