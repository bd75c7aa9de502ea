#pragma once

#include "authoring/rules/tree/Node.h"
#include "engine/net/Json.h"

namespace game::AITreeGen {

struct ProjectSettings {
    std::string treeName;   // what the sheet calls the event
    std::string sheetId;
    std::string prependNodeKey;   // begins every full key
    bool legacy = false;          // the project stands for one of the game's own events, which is played instead
    bool operator==(const ProjectSettings&) const = default;
};

// What "project.json" holds. The pictures lie beside it.
struct ProjectFile {
    static constexpr const char* NAME = "project.json";

    ProjectSettings settings;
    double dateCreated = 0, dateEdited = 0;   // in Unix seconds
    std::vector<NodeRecord> nodes;

    static ProjectFile FromJson(const engine::Json& json);   // throws where a value is of the wrong kind
    engine::Json ToJson() const;
};

// -- What projects, exports and the sheet write alike. The readers throw, and say why.

constexpr size_t MOST_NODES = 10'000;
std::string ReadJsonText(const std::filesystem::path& file);
engine::Json ParseJson(std::string_view text);
const engine::Json::Array& NodesOf(const engine::Json& tree);

NodeCost ReadCost(const engine::Json& json);
engine::Json ToJson(const NodeCost& cost);
engine::Vector3 ReadVector(const engine::Json& json);
engine::Json ToJson(const engine::Vector3& vector);

// An array with what `write` makes of each element.
engine::Json ArrayOf(const auto& elements, auto write) {
    engine::Json::Array array;
    for (const auto& element : elements) array.push_back(write(element));
    return array;
}

}   // namespace game::AITreeGen
