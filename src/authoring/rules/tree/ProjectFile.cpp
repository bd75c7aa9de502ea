#include "authoring/rules/tree/ProjectFile.h"

#include <charconv>

#include "engine/system/Files.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

// 0.1 is written as 0.1, not as the double that is nearest to the float.
Json Short(float value) {
    std::string text = fmt::format("{}", value);
    double number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

float ReadFloat(const Json& json, double least, double most) { return float(std::clamp(json.Number(), least, most)); }

Connection ReadConnection(const Json& json) {
    return {json["fromNodeUid"].Int(), json["requiredNodeUid"].Int(), json["isHidden"].Bool(),
            json["requiredCount"].Number()};
}

Json WriteConnection(const Connection& line) {
    return Json::Object{{"fromNodeUid", line.fromNodeUid},
                        {"requiredNodeUid", line.requiredNodeUid},
                        {"isHidden", line.isHidden},
                        {"requiredCount", line.requiredCount}};
}

Json WriteEffect(const NodeEffect& effect) {
    return Json::Object{{"targetUid", effect.targetUid}, {"prodBoost", effect.prodBoost}};
}

NodeRecord ReadNode(const Json& json) {
    int type = json["type"].Int();
    if (type < 0 || type > int(Node::Type::None)) throw JsonError(fmt::format("there is no type of node {}", type));
    auto part = [&color = json["savedColor"]](const char* name) { return ReadFloat(color[name], 0, 1); };
    NodeRecord node{.type = Node::Type(type),
                    .uid = json["uid"].Int(),
                    .key = json["key"].Text(),
                    .title = json["saveTitle"].Text(),
                    .description = json["description"].Text(),
                    .order = json["order"].Int(),
                    .position = ReadVector(json["savedPosition"]),
                    .color = {part("r"), part("g"), part("b"), part("a")},
                    .cost = ReadCost(json["cost"]),
                    .production = ReadCost(json["production"])};
    for (const Json& effect : json["effects"].Elements()) {
        const Json& target = effect["targetUid"];
        node.effects.push_back({target.IsNull() ? NodeEffect::NO_TARGET : target.Int(), effect["prodBoost"].Number()});
    }
    for (const Json& line : json["savedConnections"].Elements())
        node.requiredConnections.push_back(ReadConnection(line));
    return node;
}

// The format also has fields for a drag and a glide. Nothing reads them, so they are written as for a node at rest.
Json WriteNode(const NodeRecord& node) {
    Json lines = ArrayOf(node.requiredConnections, WriteConnection), place = ToJson(Vector3(node.position, 0));
    auto [r, g, b, a] = node.color;
    return Json::Object{
        {"type", int(node.type)},
        {"uid", node.uid},
        {"key", node.key},
        {"description", node.description},
        {"requiredConnections", lines},
        {"selectedOffset", ToJson(Vector3(0))},
        {"lerpTime", 0},
        {"toPos", place},
        {"order", node.order},
        {"cost", ToJson(node.cost)},
        {"production", ToJson(node.production)},
        {"effects", ArrayOf(node.effects, WriteEffect)},
        {"saveTitle", node.title},
        {"savedPosition", place},
        {"savedColor", Json::Object{{"r", Short(r)}, {"g", Short(g)}, {"b", Short(b)}, {"a", Short(a)}}},
        {"savedConnections", lines}};
}

}   // namespace

ProjectFile ProjectFile::FromJson(const Json& json) {
    if (json.IsNull()) throw JsonError("there is no project in it");
    ProjectFile file{.settings = {json["treeName"].Text(), json["sheetId"].Text(), json["prependNodeKey"].Text(),
                                  json["legacy"].Bool()},
                     .dateCreated = json["dateCreated"].Number(),
                     .dateEdited = json["dateEdited"].Number()};
    for (const Json& node : NodesOf(json)) file.nodes.push_back(ReadNode(node));
    return file;
}

Json ProjectFile::ToJson() const {
    Json::Object members{
        {"treeName", settings.treeName}, {"sheetId", settings.sheetId}, {"prependNodeKey", settings.prependNodeKey},
        {"legacy", settings.legacy},     {"dateCreated", dateCreated},  {"dateEdited", dateEdited}};
    members.emplace_back("nodes", ArrayOf(nodes, WriteNode));
    return members;
}

std::string ReadJsonText(const std::filesystem::path& file) {
    constexpr uintmax_t MOST_BYTES = 64 << 20;
    std::error_code error;
    if (file_size(file, error) > MOST_BYTES && !error) throw std::runtime_error(file.string() + " is too large");
    std::optional<std::string> text = ReadFile(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    return std::move(*text);
}

Json ParseJson(std::string_view text) {
    std::optional<Json> json = Json::Parse(text);
    if (!json) throw JsonError("the text is no valid JSON");
    return std::move(*json);
}

const Json::Array& NodesOf(const Json& tree) {
    const Json::Array& nodes = tree["nodes"].Elements();
    if (nodes.size() > MOST_NODES) throw JsonError(fmt::format("a tree has at most {} nodes", MOST_NODES));
    return nodes;
}

NodeCost ReadCost(const Json& json) {
    return {json["a"].Number(), json["b"].Number(), json["c"].Number(),
            json["d"].Number(), json["e"].Number(), json["f"].Number()};
}

Json ToJson(const NodeCost& cost) {
    return Json::Object{{"a", cost.a}, {"b", cost.b}, {"c", cost.c}, {"d", cost.d}, {"e", cost.e}, {"f", cost.f}};
}

Vector3 ReadVector(const Json& json) {
    constexpr double FURTHEST = 1e6;
    auto part = [&](const char* name) { return ReadFloat(json[name], -FURTHEST, FURTHEST); };
    return {part("x"), part("y"), part("z")};
}

Json ToJson(const Vector3& vector) {
    return Json::Object{{"x", Short(vector.x)}, {"y", Short(vector.y)}, {"z", Short(vector.z)}};
}

}   // namespace game::AITreeGen
