#pragma once

namespace game {

class ItemInfo;

// The words of the terminus chamber about a glitch or the statistic of an item: how much of the chapter is done, or how
// many of the item the player has had. Null for other items.
std::optional<std::string> ChamberText(const ItemInfo& shown);

// What the semblance says of a chapter: at its beginning ("intro"), or at its end ("end").
std::vector<std::string> ChapterWords(const std::string& chapter, std::string_view moment);

}   // namespace game
