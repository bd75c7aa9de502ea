#pragma once

#include "engine/scene/Template.h"

namespace game {

class ItemInfo;

// The template that shows an item as a thing: the model under the item's path or, as long as there is no model, the
// item's icon as a thick token.
engine::Template ItemModel(const ItemInfo& item);

}   // namespace game
