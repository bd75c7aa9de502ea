#pragma once

namespace game {

class ItemInfo;

// What the terminus chamber says of a glitch or of the statistic of an item: how much of its chapter is done, or how
// many of the item the player has had. None for other items.
std::optional<std::string> MapRoomText(const ItemInfo& shown);

}   // namespace game
