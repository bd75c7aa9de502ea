#include "authoring/rules/files/RandomTree.h"

#include "authoring/rules/playing/TreeTerms.h"
#include "engine/base/RandomBetween.h"

namespace game {

// The first node requires itself, and is owned.
static ItemDefinition MakeRandomNode(int order) {
    return {.type = std::to_string(order),
            .category = CategoryType::RESEARCH,
            .nodeType = NodeType::GENERATOR,
            .required = {{std::to_string(std::max(order - 1, 0)), 0, ConnectionType::NORM}},
            .position = {order * 4, engine::RandomBetween(-10, 10), 0},
            .spriteIndex = engine::random().Range(1, 100),
            .startOwned = order == 0 ? 1 : 0,
            .baseCost = Cry::MakeF(order * 10)};
}

ItemRows BuildRandomTree() {
    constexpr int NODES = 99;
    ItemRows items;
    for (int order = 0; order < NODES; ++order) items.push_back(MakeRandomNode(order));
    items.push_back({.type = "item_error"});
    TreeTerms::Clear();
    for (const ItemDefinition& item : items) TreeTerms::Set(item.type, "Title " + item.type);
    return items;
}

}   // namespace game
