#pragma once

#include "items/ItemSpriteReference.h"

namespace engine {
struct Sprite;
const Sprite* FindSprite(std::string_view path);
}   // namespace engine

namespace game {

class ItemInfo;
struct ItemDefinition;

// The pictures behind ItemInfo::icon, for whoever shows one without its item. Null if there is no such picture.
const engine::Sprite* FindSprite(const ItemSpriteReference& reference);
const engine::Sprite* FindSprite(int number);   // the old way to name a picture, as in "sprite_index 7002"
using engine::FindSprite;                       // finds a picture by its path

// A picture of the atlas "sprites/load" by its name, whatever its case; null if there is none. Most belong to no item;
// an item without another picture shows the one with its id.
const engine::Sprite* GetLoadFolderSprite(std::string_view spriteName);
// What lists show for an upgrade of the reality engine; null for any other item.
const engine::Sprite* GetRealityEngineSprite(const ItemInfo& item);

// The picture with the item's id in the atlas of its kind; an empty reference for kinds that have no atlas.
ItemSpriteReference DefaultSprite(const ItemDefinition& item);

// The atlas group of what a store sells.
namespace StoreSpriteRouting {
std::string_view GetContentGroup(const ItemDefinition& item);
bool IsIndividualProfileIcon(const ItemDefinition& item);   // one icon, not a pack or a colour
}   // namespace StoreSpriteRouting

}   // namespace game
