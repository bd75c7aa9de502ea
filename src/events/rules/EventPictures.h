#pragma once

#include "items/EventData.h"

namespace engine {
struct Sprite;
}

namespace game {

struct ItemDefinition;

// Finds the icons of an event's items: in its atlas, or else under the older path "event/KEY/icons". Those of an
// exported tree lie in its folder.
namespace EventIconLoader {

struct Icon {
    std::string Name;
    const engine::Sprite* Sprite;
};

std::string GetContentGroup(std::string_view eventKey);
std::string GetAtlasResourcePath(std::string_view eventKey);
std::string GetLegacyResourcePath(std::string_view eventKey);

std::vector<Icon> Load(std::string_view eventKey);   // sorted by name, capitals first
int CountAvailable(std::string_view eventKey);
// The event's own icon for an item that names no picture: the icon with the item's id, or else the one at its position.
// In an exported tree, items may also name one of the event's icons, and what has none gets a plain one. Null for any
// other item.
const engine::Sprite* FindOwnIcon(const ItemDefinition& item);

// Both functions look only into the atlas, and answer null if it has no such sprite.
const engine::Sprite* LoadAtlasSprite(std::string_view eventKey, std::string_view spriteName);
const engine::Sprite* LoadAtlasSpriteFromLegacyResourcePath(std::string_view resourcePath);
// Answers the event's key and the sprite's name.
std::optional<std::pair<std::string, std::string>> TryParseLegacyResourcePath(std::string_view resourcePath);

}   // namespace EventIconLoader

// Lets texts show the currencies of an event, "currency/currency_1" and so on, as "CurrencyTemplate_0" to "_3".
namespace CurrencyImporter {
void SetCurrencies(const std::string& eventPath, EventMode loadMode);
}

}   // namespace game
