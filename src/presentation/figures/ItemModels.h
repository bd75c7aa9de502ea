#pragma once

#include "engine/scene/Template.h"

namespace game {

class ItemInfo;

// The template that shows an item as a thing: the model under its path or, as long as there is none, its icon as a
// thick token.
engine::Template ItemModel(const ItemInfo& item);

}   // namespace game
