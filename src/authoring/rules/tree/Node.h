#pragma once

#include "engine/base/Color.h"
#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace engine {
struct OutsidePicture;
}

// The editor of event trees. docs/authoring.md shows the way through it.
namespace game::AITreeGen {

// A price or a production, in the first six slots of an amount.
struct NodeCost {
    double a = 0, b = 0, c = 0, d = 0, e = 0, f = 0;
    bool operator==(const NodeCost&) const = default;
};

// A boost of another node's production.
struct NodeEffect {
    static constexpr int32_t NO_TARGET = -1;

    int32_t targetUid = NO_TARGET;
    double prodBoost = 0;
    bool operator==(const NodeEffect&) const = default;
};

// One node requires another. The one that requires holds the connection.
struct Connection {
    int32_t fromNodeUid = 0, requiredNodeUid = 0;
    bool isHidden = false;
    double requiredCount = 0;   // the editor itself sets only 0; files may hold more
    bool operator==(const Connection&) const = default;
};

// What a project keeps of a node, and what undo remembers of it. Places are in units of the canvas, y downwards.
struct NodeRecord {
    enum class Type : uint8_t { Generator, Research, Trophy, None };
    static constexpr float GENERATOR_NODE_SIZE = 53, RESEARCH_NODE_SIZE = 27;
    static constexpr float HALF_GENERATOR_NODE_SIZE = GENERATOR_NODE_SIZE / 2;
    static constexpr float HALF_RESEARCH_NODE_SIZE = RESEARCH_NODE_SIZE / 2;
    static constexpr int32_t NEXT_ORDER = std::numeric_limits<int32_t>::min();

    Type type = Type::Generator;
    int32_t uid = 0;   // the number by which other records name the node; with 0 the canvas chooses one
    std::string key, title, description;
    int32_t order = NEXT_ORDER;            // 1 is the start node
    engine::Vector2 position{0, 0};        // the place of its upper left corner
    engine::Color color = engine::CLEAR;   // without one the canvas chooses
    std::shared_ptr<const engine::OutsidePicture> picture;
    NodeCost cost, production;
    std::vector<NodeEffect> effects;
    std::vector<Connection> requiredConnections;

    float HalfSize() const;   // 0 for what is neither generator nor research
    engine::Vector2 CenterPoint() const { return position + HalfSize(); }
    engine::Rect Area() const;   // what the node covers; no node is drawn smaller than research

    // Its name in exports, picture files, the sheet and the game: "abc_g_fire". The uid stands in for a missing key.
    std::string GetFullKey(std::string_view prefix) const;
    std::string GetKeyHead(std::string_view prefix) const;   // "abc_g_"

    void SetType(Type type);   // its centre stays where it is

    bool operator==(const NodeRecord&) const = default;
};

// A node on the canvas.
struct Node : engine::Mortal, NodeRecord {
    bool isSelected = false;
    uint64_t selectedAt = 0;                // the canvas's revision when the node was last pressed or boxed
    engine::Vector2 selectedOffset{0, 0};   // the offset from the pointer while the node is dragged
    float lerpTime = 0;                     // seconds for which it still glides
    engine::Vector2 toPos{0, 0};            // the place to which the node glides
    bool isLoadingDescription = false, isLoadingImage = false;

    bool isLoading() const { return isLoadingDescription || isLoadingImage; }

    NodeRecord ShallowCopy() const { return *this; }
    // Takes type, texts and place of a snapshot. Prices, effects, order and connections stay as they are.
    void Replace(const NodeRecord& snapshot);
};

// Keys and prefixes become names of files, so they have only letters, digits, "_" and "-".
constexpr size_t LONGEST_KEY = 80;
bool IsKeyCharacter(char32_t character);
std::string ToPlainKey(std::string_view text);   // drops all other characters

int32_t NameHash(std::string_view name);   // the same on every machine: projects keep it as a uid

}   // namespace game::AITreeGen
