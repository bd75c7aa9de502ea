#pragma once

#include "events/rules/EventPictures.h"
#include "items/ItemRows.h"

namespace game {

// The tree that the event "import" plays: one that an author tries before it belongs to the game. Whoever brings such
// trees sets these functions while the rooms open; until then there is none.
struct ImportedTree {
    bool (*isTried)() = [] { return false; };    // an author is trying it
    bool (*isThere)() = [] { return false; };    // it can be played
    bool (*usesGrid)() = [] { return false; };   // it has more than two currencies
    // Its items. The event gets its start and its currencies from the tree.
    ItemRows (*items)(LTEData& event) = [](LTEData&) { return ItemRows(); };
    std::vector<EventIconLoader::Icon> (*icons)() = [] { return std::vector<EventIconLoader::Icon>(); };
    const char* authorsScene = "";   // where its author comes from
};
inline ImportedTree importedTree;

}   // namespace game
