#pragma once

namespace engine {

// Whether a line may end before each character.
void FindLineBreaks(std::span<const char32_t> text, std::vector<bool>& breaks);

// Whether a line that ends before this character ends within a Japanese word. It may, but reads worse.
bool SplitsJapaneseWord(std::span<const char32_t> text, size_t at);

// Removes the line breaks inside "8.5 Qa", "+5%" and the like.
void KeepUnitsWithAmounts(std::span<const char32_t> text, std::vector<bool>& breaks);

// The depth at which each character is nested in directions: even ones read to the right, odd ones to the left. False,
// and no levels, if all of the text reads to the right.
bool FindDirections(std::span<const char32_t> text, bool rightToLeft, std::vector<uint8_t>& levels);

// Puts the parts of a line into the order in which they stand from left to right. `levels` has one for each part.
void OrderParts(std::span<const uint8_t> levels, std::vector<int>& order);

}   // namespace engine
