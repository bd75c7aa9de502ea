#pragma once

#include "items/ItemRows.h"

namespace game {

struct LTEData;

// A node of an exported tree, as the game reads it.
struct GeneratedNode {
    static constexpr const char* IMPORT_TITLE = "lte_import_title";

    std::string uid, title, description, type;
    engine::Vector3 position{0, 0, 0};
    Cry cost, production;
    std::vector<Effect> effects;
    std::vector<Req> requirements;

    // A node that is no generator becomes research. One without a requirement gets the fallback, which is met from the
    // start.
    ItemDefinition ToInfo(ItemSpriteReference sprite, const std::string& fallbackRequirementId = IMPORT_TITLE,
                          SimulationOrigin origin = SimulationOrigin::Event) const;
    ItemDefinition ToInfo(int spriteIndex) const;   // with the event's icon at this position
};

// What the editor's "json.json" holds.
struct GeneratedEvent {
    std::string title, startNode;
    bool gridView = false;   // the tree uses the third or the fourth currency
    std::vector<GeneratedNode> nodes;

    static GeneratedEvent Parse(std::string_view json);   // throws, and says why, unless it is a tree with nodes
};

namespace JsonToTreeConverter {

// The items of the tree, behind the error item and the title. The event gets its start and its currencies from the
// tree. The items' texts become terms.
ItemRows ImportDataFromJson(const GeneratedEvent& tree, LTEData& event);

}   // namespace JsonToTreeConverter

}   // namespace game
