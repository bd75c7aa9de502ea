#pragma once

#include "items/ItemRows.h"

namespace game {

// The items that content defines, for all simulations.
std::vector<const ItemRows*> AllItemRows();

// The files with the trees of events, as LoadedItemRows names them.
std::vector<std::string> TreesOfEvents();

// An id that something relies on, though no content defines such an item.
struct UndefinedItem {
    std::string id;
    std::string askedBy;   // "item_fish needs it", "content/tables/item_views.txt", "the code"
};

// Looks through all items, tables and the literals of ItemLiterals.h.
std::vector<UndefinedItem> FindUndefinedItems();

// Logs the undefined items, a line for each who asks. For the start of the program, while content is being written.
void ReportUndefinedItems();

void PrintKeys();   // logs the ids of all registered items

}   // namespace game
