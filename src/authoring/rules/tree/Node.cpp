#include "authoring/rules/tree/Node.h"

using namespace engine;

namespace game::AITreeGen {

float NodeRecord::HalfSize() const {
    return type == Type::Generator ? HALF_GENERATOR_NODE_SIZE : type == Type::Research ? HALF_RESEARCH_NODE_SIZE : 0;
}

Rect NodeRecord::Area() const {
    return Rect::Around(CenterPoint(), Vector2(std::max(2 * HalfSize(), RESEARCH_NODE_SIZE)));
}

std::string NodeRecord::GetKeyHead(std::string_view prefix) const {
    if (type == Type::None) return "";
    return fmt::format("{}{}", prefix, type == Type::Generator ? "_g_" : type == Type::Research ? "_r_" : "");
}

std::string NodeRecord::GetFullKey(std::string_view prefix) const {
    return GetKeyHead(prefix) + (key.empty() ? std::to_string(uid) : key);
}

void NodeRecord::SetType(Type newType) {
    if (type == newType) return;
    Vector2 center = CenterPoint();
    type = newType;
    position = center - HalfSize();
}

void Node::Replace(const NodeRecord& snapshot) {
    type = snapshot.type;
    key = snapshot.key;
    title = snapshot.title;
    description = snapshot.description;
    position = snapshot.position;
}

bool IsKeyCharacter(char32_t character) {
    return (character < 128 && std::isalnum(int(character))) || character == '_' || character == '-';
}

std::string ToPlainKey(std::string_view text) {
    std::string key(text);
    std::erase_if(key, [](unsigned char byte) { return !IsKeyCharacter(byte); });
    return key.substr(0, LONGEST_KEY);
}

int32_t NameHash(std::string_view name) {
    uint32_t hash = 2166136261;
    for (unsigned char byte : name) hash = (hash ^ byte) * 16777619;
    return int32_t(hash);
}

}   // namespace game::AITreeGen
