#pragma once

#include "items/ItemInfo.h"

// What items do, in words: rich text with colours, icons and bold numbers.
namespace game {

// For a tree node, a store row or a panel; "" for an item that does nothing worth telling. With `showChange` it also
// says what the next one would bring; `compact` keeps heading and value on one line.
std::string GetEffectText(const ItemInfo& item, bool showChange, bool compact);

// The same for a card alone (CardTexts.cpp), and the one or two short lines that its own panel shows.
std::string GetCardEffectText(const ItemInfo& card, bool showChange, bool compact);
std::vector<std::string> GetCardEffectStrings(const ItemInfo& card, bool showChange);

// Trophies of the Beyond (TrophyTexts.cpp): one of their effects as a sentence, and what it gives one progress bar.
std::string GetBeyondTrophyTooltip(const Effect& effect);
std::string GetBeyondTrophyCardEffectString(const Effect& effect, const ItemInfo& affectedItem);

// "moons", in their colour and with their icon; "" for a tag that is no kind of bodies. Another colour may be given.
std::string BeyondMetaTagToName(MetaTag tag, std::string_view color = {}, bool withSprite = true);

// Some store entries bring an item of the tree, and tell what that one does instead.
const ItemInfo& GetEffectFromOtherItem(const ItemInfo& item);

}   // namespace game
