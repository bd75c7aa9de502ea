#pragma once

#include "engine/base/Color.h"

// Small operations on colours and numbers.
namespace game::Utility {

using engine::Color;

std::string ColorToHex(const Color& color);   // "FF8000", the part behind the "#" in a tag
// The opaque colour of "FF8000"; further digits count for nothing. A text of another length is black, and one with
// other letters throws.
Color HexToColor(std::string_view hex);
// The colour of "#FF8000", "0xFF8000" or "FF800080". Unlike HexToColor, this function reads the opacity, too.
Color hexToColor(std::string_view hex);
// Reads the form in which profiles store a colour: 0xAARRGGBB.
Color ConvertArgbColor(uint32_t argb);

inline double LerpDouble(double a, double b, float t) { return a + (b - a) * std::clamp(t, 0.0f, 1.0f); }
inline float InverseLerpDouble(double a, double b, double x) { return float((x - a) / (b - a)); }

// Squeezes any positive double into an int and keeps the order, for services whose scores are ints.
int MapDoubleToInt(double value);

template <class Value>
bool MatchesValue(const Value& value, std::initializer_list<Value> testValues) {
    return std::ranges::find(testValues, value) != testValues.end();
}

}   // namespace game::Utility

// Lists without an end: after the last element comes the first, before the first the last.
namespace game::LoopArraysAndLists {

template <class List>
int64_t LoopID(const List& list, int64_t index) {   // an empty list leaves the index as it is
    int64_t count = std::ssize(list);
    return count == 0 ? index : (index % count + count) % count;
}
template <class List>
auto& Loop(List& list, int64_t index) {
    if (std::empty(list)) throw std::out_of_range("an empty list has nothing to loop over");
    return list[size_t(LoopID(list, index))];
}

}   // namespace game::LoopArraysAndLists
