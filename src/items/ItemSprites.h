#pragma once

#include "items/ItemSpriteReference.h"

namespace engine {
struct Sprite;
}

namespace game {

struct ItemDefinition;

// The pictures behind ItemInfo::icon, for whoever shows one without its item. Null if there is no such picture.
const engine::Sprite* FindSprite(const ItemSpriteReference& reference);
const engine::Sprite* FindSprite(int number);   // the old way to name one, as in "sprite_index 7002"

// The picture with the item's id in the atlas of its kind; an empty reference for kinds that have no atlas.
ItemSpriteReference DefaultSprite(const ItemDefinition& item);

// Whether a store sells this as one profile icon, not as a pack or a colour.
bool IsIndividualProfileIcon(const ItemDefinition& item);

}   // namespace game
