/*
 * Cuts the names of an enum's members out of a text that lists them as values, and finds a member
 * by its name.
 */
#include "engine/base/EnumNames.h"

#include "engine/base/Text.h"

namespace engine::detail {

MemberNames ReadMemberNames(std::string_view list) {
    MemberNames names;
    // From "... = <game::A, game::B>]" this leaves "game::A, game::B".
    list.remove_prefix(list.find("= <") + 3);
    list.remove_suffix(2);
    for (std::string_view& name : names) {
        std::string_view value = list.substr(0, list.find(", "));
        // The last value has no ", " after it, so the cut is limited to what is left.
        list.remove_prefix(std::min(value.size() + 2, list.size()));
        name = value.substr(value.rfind(':') + 1);
        if (name.find(')') != name.npos) name = {};   // a value without a name: "(game::NodeType)7"
    }
    return names;
}

// Answers the position in the list; nameless values are skipped, so an empty name finds nothing.
std::optional<size_t> FindMember(const MemberNames& names, std::string_view name) {
    auto found = std::ranges::find_if(
        names, [&](std::string_view each) { return !each.empty() && EqualsIgnoringCase(each, name); });
    return found == names.end() ? std::nullopt : std::optional(size_t(found - names.begin()));
}

}   // namespace engine::detail
