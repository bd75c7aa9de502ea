#pragma once

// What players call themselves.
namespace game::PlayerNames {

constexpr size_t SHORTEST = 3, LONGEST = 26;   // in characters

// Whether the name holds a word of content/tables/unwanted_words.txt, a domain name, or three punctuation marks in a
// row.
bool IsOffensive(std::string_view name);
bool IsAcceptable(std::string_view name);   // of an allowed length, and not offensive

std::string SuggestionFor(std::string_view takenName);   // the beginning of the taken name and three digits

// Somebody's name, or else their id, as a label may show it: one short line of valid characters, no term and no tag.
std::string Shown(std::string_view name, std::string_view playerId = "");
std::string Cut(std::string_view name);   // like Shown, for a label that reads no tags

}   // namespace game::PlayerNames
