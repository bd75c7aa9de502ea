/*
 * Turns the JSON of an exported tree into items that the game can play. Parse reads the head and
 * the nodes and throws on input that can't be used; ImportDataFromJson then makes an item of each
 * node through ToInfo, sets the event's start and currencies, and lays the texts over the game's
 * terms. The uid of a node ties this together: it becomes the item's type, the name of its picture
 * and the key of its terms.
 */
#include "authoring/rules/playing/GeneratedEvent.h"

#include "authoring/rules/playing/TreeGenPlayer.h"
#include "authoring/rules/playing/TreeTerms.h"
#include "authoring/rules/tree/EditorEventLoader.h"
#include "engine/base/Digits.h"
#include "events/rules/EventPictures.h"

using namespace engine;

namespace game {

namespace {

// Exports give the kind of a line by its name or its number.
ConnectionType LineOf(const std::string& word) {
    std::optional<int> number = ReadInteger<int>(word);
    // A number counts only if a member of the enum has it. Other words are looked up by name, and
    // what is still unknown becomes NORM, so an odd line type doesn't make the tree unreadable.
    if (number && !NameOf(ConnectionType(*number)).empty()) return ConnectionType(*number);
    return MemberNamed<ConnectionType>(word).value_or(ConnectionType::NORM);
}

GeneratedNode ReadNode(const Json& json) {
    using namespace AITreeGen;
    GeneratedNode node{.uid = json["uid"].Text(),
                       .title = json["title"].Text(),
                       .description = json["description"].Text(),
                       .type = json["type"].Text(),
                       .position = ReadVector(json["position"]),
                       .cost = EditorEventLoader::FromNodeCost(ReadCost(json["cost"])),
                       .production = EditorEventLoader::FromNodeCost(ReadCost(json["production"]))};
    // Without a uid the item would have no type, and no requirement or effect could point to it.
    if (node.uid.empty()) throw JsonError("a node has no uid");
    for (const Json& effect : json["effects"].Elements()) {
        // Null entries in the list are passed over, here as in the requirements.
        if (!effect.IsNull()) node.effects.push_back({effect["targetUid"].Text(), effect["prodBoost"].Number()});
    }
    for (const Json& req : json["requirements"].Elements()) {
        if (req.IsNull()) continue;
        node.requirements.push_back(
            {req["requiredUid"].Text(), req["requiredCount"].Number(), LineOf(req["lineType"].Text())});
    }
    return node;
}

}   // namespace

GeneratedEvent GeneratedEvent::Parse(std::string_view text) {
    Json json = AITreeGen::ParseJson(text);
    GeneratedEvent tree{json["title"].Text(), json["startNode"].Text(), json["gridView"].Bool(), {}};
    for (const Json& node : AITreeGen::NodesOf(json)) tree.nodes.push_back(ReadNode(node));
    if (tree.nodes.empty()) throw JsonError("the tree has no nodes");
    return tree;
}

ItemDefinition GeneratedNode::ToInfo(ItemSpriteReference sprite, const std::string& fallbackRequirementId,
                                     SimulationOrigin origin) const {
    ItemDefinition item{.type = uid,
                        .title = title,
                        .description = description,
                        .origin = origin,
                        .category = ToLower(type) == "generator" ? CategoryType::UPGRADE : CategoryType::RESEARCH,
                        .nodeType = NodeType::BASE,
                        .effects = effects,
                        .required = requirements,
                        .position = position,
                        .spriteReference = std::move(sprite),
                        .spriteIndex = -1,
                        .baseCost = cost,
                        .baseIncomeRate = production};
    // The list is never left empty. The import passes the id of the title item, which stands ahead
    // of the nodes.
    if (item.required.empty()) item.required = {{fallbackRequirementId, -1, ConnectionType::NONE}};
    return item;
}

ItemDefinition GeneratedNode::ToInfo(int spriteIndex) const {
    ItemDefinition item = ToInfo(ItemSpriteReference());
    // The -1 that the other overload sets means that the picture comes from the reference; here
    // the reference is empty and the index takes its place.
    item.spriteIndex = spriteIndex;
    return item;
}

ItemRows JsonToTreeConverter::ImportDataFromJson(const GeneratedEvent& tree, LTEData& event) {
    // This id has to be the same for the title item and for the fallback requirement. For the name
    // "import" it is "lte_import_title", which is IMPORT_TITLE.
    std::string titleId = fmt::format("lte_{}_title", event.LTE_Name);
    std::string atlas = EventIconLoader::GetAtlasResourcePath(event.LTE_Name);
    // The error item meets no need, not even one of 0.
    ItemRows items{{.type = "item_error", .startOwned = -1}, {.type = titleId, .title = tree.title}};
    for (const GeneratedNode& node : tree.nodes) items.push_back(node.ToInfo({atlas, node.uid}, titleId));
    event.treeStartNode = tree.startNode;
    event.currencyCount = tree.gridView ? 4 : 2;
    TreeGenPlayer::gridView = tree.gridView;

    // Terms of a tree played before are taken back first. Otherwise those that the new tree
    // doesn't set would stay over the game's own.
    TreeTerms::Clear();
    for (const ItemDefinition& item : items) {
        TreeTerms::Set(item.type, item.title);
        // The description of an item "sun" becomes the term "sun_desc".
        TreeTerms::Set(item.type + "_desc", item.description);
    }
    return items;
}

}   // namespace game
