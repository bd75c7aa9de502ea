/*
 * Decides by node type, lists of ids and category whether an item stands in a tree.
 */
#include "items/ItemTiles.h"

#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// Glitches that the story brings by itself.
constexpr std::array STORY_GLITCHES = {"glitch_amino_acid"_id, "glitch_human"_id,
                                       "glitch_fish"_id,       "glitch_bronze_age"_id,
                                       "glitch_sci_rev"_id,    "glitch_emergent_technoligy"_id,
                                       "glitch_middle_age"_id, "glitch_industrial_rev"_id};

}   // namespace

bool IsReplacedUpgrade(std::string_view id) { return id == "a_nano"_id || id == "a_nanobot_side_sim_enabled"_id; }

bool HasTile(const ItemDefinition& item) {
    // Tested before the sale, so even an item that is sold in a tree has no tile if its id is on
    // the list or its node isn't a base one.
    if (item.nodeType != NodeType::BASE || IsNeverPlaced(item.type)) return false;
    if (item.IsSoldInTree()) return true;
    using enum CategoryType;
    switch (item.category) {
        case STORY_EVENT: return true;
        case ASCENSION: return !IsReplacedUpgrade(item.type);
        case GLITCH:
            // A glitch must be on neither list: "glitch_fish" is among STORY_GLITCHES, so it has
            // no tile.
            return !ItemDefs::SingularityGlitchIDs().contains(item.type) &&
                   std::ranges::find(STORY_GLITCHES, item.type) == STORY_GLITCHES.end();
        // Items of other categories get a tile only through IsSoldInTree above.
        default: return false;
    }
}

// Hands on the set of ItemDefs itself, so a change there also changes what HasTile answers.
const ItemDefs::IdSet& FutureHumansIgnoreList() { return ItemDefs::NeverPlacedIDs(); }

bool IsNeverPlaced(std::string_view id) { return FutureHumansIgnoreList().contains(id); }

}   // namespace game
