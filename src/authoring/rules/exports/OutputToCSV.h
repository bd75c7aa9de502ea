#pragma once

#include "items/ItemRows.h"

namespace game {

// Puts the items of the running simulation into tables, for whoever balances them in a spreadsheet. The files go to
// "ExportedData" in the data folder; each export answers whether its file was written.
namespace OutputToCSV {

std::filesystem::path FileOf(std::string_view name);

bool RequirementsExport();                  // "NodeRequirements": each requirement of the tree, with the step in price
bool NodeFullExport();                      // "NodeExport": the tree's items in short
bool ExportAll();                           // "NodeExport", too: every field of every item
bool GetPositions(const ItemRows& nodes);   // "PositionData": where the tiles of the tree lie

// How much dearer an item is than one that it requires, "+25%"; or why the two can't be compared.
std::string PercentDiffBetween(const ItemInfo& item, const ItemInfo& required);

}   // namespace OutputToCSV

}   // namespace game
