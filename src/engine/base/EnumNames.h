#pragma once

namespace engine {

// The members of an enumeration by the names that they have in the code, for content files, logs and saves:
//
//     NameOf(NodeType::PROGRESS_BAR)              "PROGRESS_BAR"
//     MemberNamed<NodeType>("progress_bar")       NodeType::PROGRESS_BAR; upper and lower case count the same
//
// It knows the members from 0 to 127.

namespace detail {

template <auto VALUE>
constexpr std::string_view MemberName() {
    // The compiler writes "... [VALUE = game::NodeType::BASE]", and "(game::NodeType)7" for a value without a name.
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.rfind(':') + 1);
    text.remove_suffix(1);
    return text.find(')') == text.npos ? text : std::string_view();
}

template <typename Enum>
constexpr auto MEMBER_NAMES = []<size_t... VALUES>(std::index_sequence<VALUES...>) {
    return std::array{MemberName<Enum(VALUES)>()...};
}(std::make_index_sequence<128>());

}   // namespace detail

// "" for a value that names no member.
template <typename Enum>
std::string_view NameOf(Enum value) {
    auto index = size_t(value);
    return index < detail::MEMBER_NAMES<Enum>.size() ? detail::MEMBER_NAMES<Enum>[index] : std::string_view();
}

template <typename Enum>
std::optional<Enum> MemberNamed(std::string_view name) {
    auto same = [](char a, char b) { return std::toupper((unsigned char)a) == std::toupper((unsigned char)b); };
    const auto& names = detail::MEMBER_NAMES<Enum>;
    for (size_t i = 0; i < names.size(); i++)
        if (!names[i].empty() && std::ranges::equal(names[i], name, same)) return Enum(i);
    return {};
}

}   // namespace engine
