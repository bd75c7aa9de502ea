#pragma once

#include "items/ItemInfo.h"

// What items do, in words: rich text with colours, icons and bold numbers.
namespace game {

// The effect of an item, for a tree node, a store row or a panel; "" for an item that does nothing worth telling. With
// `showChange` it also says what the next one would bring; `compact` keeps heading and value on one line.
std::string GetEffectText(const ItemInfo& item, bool showChange, bool compact);

// The item whose effect is told: for a store entry that brings an item of the tree, that item, else the item itself.
const ItemInfo& GetEffectFromOtherItem(const ItemInfo& item);

// The name of the progress bar that the item needs, of several the last; "" if it needs none.
std::string FindReqNodeName(const ItemInfo& info);

}   // namespace game
