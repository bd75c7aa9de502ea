#pragma once

namespace game {

class ItemInfo;

// What the map room says of a statistic of the tree or of a glitch: how much of its chapter is done, and how many there
// are. None for other items.
std::optional<std::string> MapRoomText(const ItemInfo& shown);

}   // namespace game
