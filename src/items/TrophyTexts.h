#pragma once

#include "items/ItemParts.h"
#include "items/ItemTypes.h"

namespace game {

class ItemInfo;

// An effect of a trophy of the Beyond as a sentence, and what it gives to one progress bar.
std::string GetBeyondTrophyTooltip(const Effect& effect);
std::string GetBeyondTrophyCardEffectString(const Effect& effect, const ItemInfo& affectedItem);

// "moons", in their colour and with their icon; "" for a tag that is no kind of bodies. Another colour may be given.
std::string BeyondMetaTagToName(MetaTag tag, std::string_view color = {}, bool withSprite = true);

}   // namespace game
