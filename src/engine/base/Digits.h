#pragma once

#include <charconv>

namespace engine {

// Reads a text that is a whole number in decimal digits and nothing else. None for any other text, or if the number
// doesn't fit.
template <class Integer = int64_t>
std::optional<Integer> ReadInteger(std::string_view text) {
    Integer value = 0;
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (fault != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

}   // namespace engine
