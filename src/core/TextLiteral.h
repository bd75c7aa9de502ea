#pragma once

namespace game {

// A text that can be an argument of a template, for literals that register themselves: "item_fish"_item, "pop"_sound.
template <size_t SIZE>
struct TextLiteral {
    char text[SIZE];
    consteval TextLiteral(const char (&literal)[SIZE]) { std::copy_n(literal, SIZE, text); }
};

}   // namespace game
