#pragma once

namespace game {

class ItemInfo;

// The words of the terminus chamber about a glitch or the statistic of an item: how much of the chapter is done, or how
// many of the item the player has had. Null for other items.
std::optional<std::string> ChamberText(const ItemInfo& shown);

}   // namespace game
