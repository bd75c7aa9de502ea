#pragma once

namespace engine {

// The members of an enumeration by the names that they have in the code, for content files, logs and saves:
//
//     NameOf(NodeType::PROGRESS_BAR)              "PROGRESS_BAR"
//     MemberNamed<NodeType>("progress_bar")       NodeType::PROGRESS_BAR; upper and lower case count the same
//
// Only members from 0 to 127 are found.

namespace detail {

using MemberNames = std::array<std::string_view, 128>;

// Reads the names from the text that the compiler makes of the members:
//     "... <game::NodeType::BASE, (game::NodeType)1, ...>]"
MemberNames ReadMemberNames(std::string_view list);

template <auto... VALUES>
std::string_view ListOfValues() {
    return __PRETTY_FUNCTION__;
}

template <typename Enum>
const MemberNames& MemberNamesOf() {
    static const MemberNames names = []<size_t... VALUES>(std::index_sequence<VALUES...>) {
        return ReadMemberNames(ListOfValues<Enum(VALUES)...>());
    }(std::make_index_sequence<std::tuple_size_v<MemberNames>>());
    return names;
}

// The place of a name in the list; upper and lower case count the same.
std::optional<size_t> FindMember(const MemberNames& names, std::string_view name);

}   // namespace detail

// "" for a value that names no member.
template <typename Enum>
std::string_view NameOf(Enum value) {
    const detail::MemberNames& names = detail::MemberNamesOf<Enum>();
    return size_t(value) < names.size() ? names[size_t(value)] : std::string_view();
}

template <typename Enum>
std::optional<Enum> MemberNamed(std::string_view name) {
    std::optional<size_t> found = detail::FindMember(detail::MemberNamesOf<Enum>(), name);
    return found ? std::optional(Enum(*found)) : std::nullopt;
}

}   // namespace engine
