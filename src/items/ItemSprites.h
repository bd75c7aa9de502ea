#pragma once

#include "items/ItemSpriteReference.h"

namespace engine {
struct Sprite;
const Sprite* FindSprite(std::string_view path);
}   // namespace engine

namespace game {

class ItemInfo;
struct ItemDefinition;

using engine::FindSprite;                   // finds a picture by its path; see also ItemSpriteResolver
const engine::Sprite* getSprite(int num);   // the old way to name a picture, as in "sprite_index 7002"; null for none

// A picture of the atlas "sprites/load" by its name, whatever its case; null if there is none. Most belong to no item;
// an item without another picture shows the one with its id.
const engine::Sprite* GetLoadFolderSprite(std::string_view spriteName);
// What lists show for an upgrade of the reality engine; null for any other item.
const engine::Sprite* GetRealityEngineSprite(const ItemInfo& item);

// Gives the registered items their numbers in "sprites/load".
void OverwriteSpriteIndexes();
// From now on, the item has no picture.
void SuppressSpriteForRuntimeProjection(ItemDefinition& item);
// Frees what pictures take, until they are drawn again.
void UnloadCleanup();

// The picture with the item's id in the atlas of its kind; an empty reference for kinds that have no atlas.
ItemSpriteReference DefaultSprite(const ItemDefinition& item);

// The atlas group of what a store sells.
namespace StoreSpriteRouting {
std::string_view GetContentGroup(const ItemDefinition& item);
bool IsIndividualProfileIcon(const ItemDefinition& item);   // one icon, not a pack or a colour
}   // namespace StoreSpriteRouting

}   // namespace game
