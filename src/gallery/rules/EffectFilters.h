#pragma once

#include "items/ItemMatchers.h"

namespace game {

// Filters for ItemEffectMatcher, which can be put together. They look at the effect alone, not at its item.
namespace ItemEffectMatcherUtil {

using Filter = ItemEffectMatcher::ItemEffectMatchFunc;

Filter CreateEffectFilterByAnyTypeId(std::vector<std::string> forAnyTypeId);   // effects on one of these items
Filter CreateEffectFilterByTypeId(std::string forTypeId);
Filter CreateEffectFilterByItemInfo(const ItemInfo& info);
Filter CreateEffectFilterAnyMetaType(std::vector<EffectMetaType> matchAnyEffectType);
Filter CreateEffectFilterMetaType(EffectMetaType matchEffectType);
bool MatchEffectNone(const ItemInfo& item, const Effect& effect);
Filter CreateAnd(std::vector<Filter> terms);   // without terms, it accepts everything

// Compares how often effects were seen by two ways of counting, and logs those that differ.
using EffectCounts = std::map<const Effect*, int>;
void CheckForMissing(std::string_view id, const EffectCounts& seen, const EffectCounts& seen2);

}   // namespace ItemEffectMatcherUtil

// The product of what a table gives for the owned amounts of all matches.
float CalcMultOwned(const ItemInfoMatcher& matcher, std::span<const float> coeff);
float CalcMultOwned(const ItemEffectMatcher& matcher, std::span<const float> coeff);   // an item counts for each effect

}   // namespace game
