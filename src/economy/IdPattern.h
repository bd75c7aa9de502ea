#pragma once

namespace game {

// Patterns of the tables in content/economy: "a_boost_2" is that id, "a_boost*" any that begins so, "*boost*" any that
// contains it.
inline bool FitsPattern(std::string_view pattern, std::string_view id) {
    bool anyBegin = pattern.starts_with('*'), anyEnd = pattern.ends_with('*');
    if (anyBegin) pattern.remove_prefix(1);
    if (anyEnd && !pattern.empty()) pattern.remove_suffix(1);
    if (anyBegin) return id.find(pattern) != id.npos;
    return anyEnd ? id.starts_with(pattern) : id == pattern;
}

}   // namespace game
