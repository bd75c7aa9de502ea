#pragma once

namespace game {

class ItemInfo;

// What a card does, as ItemEffectText.h tells it of all items.
std::string GetCardEffectText(const ItemInfo& card, bool showChange, bool compact);
// The one or two short lines that the card's own panel shows.
std::vector<std::string> GetCardEffectStrings(const ItemInfo& card, bool showChange);

// The kind of bodies that a rare card or a probe of the Beyond acts on; the card's own name if there is no such kind.
std::string RareTargetName(const ItemInfo& card);

}   // namespace game
