#include "events/rules/EventPictures.h"

#include "engine/base/Text.h"
#include "engine/pictures/InlineSprites.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemSprites.h"

namespace game {

using engine::SpriteAtlas;

namespace EventIconLoader {

std::string GetContentGroup(std::string_view eventKey) { return fmt::format("LTE_{}", eventKey); }

std::string GetAtlasResourcePath(std::string_view eventKey) {
    return ItemSpriteReference::Content(GetContentGroup(eventKey), "").AtlasResourcePath();
}

std::string GetLegacyResourcePath(std::string_view eventKey) { return fmt::format("event/{}/icons", eventKey); }

std::vector<Icon> Load(std::string_view eventKey) {
    const SpriteAtlas* atlas = SpriteAtlas::Load(GetAtlasResourcePath(eventKey));
    if (!atlas) atlas = SpriteAtlas::Load(GetLegacyResourcePath(eventKey));
    std::vector<Icon> icons;
    if (!atlas) return icons;
    for (const engine::Sprite& sprite : atlas->Sprites()) icons.push_back({sprite.name, &sprite});
    std::ranges::sort(icons, {}, &Icon::Name);
    return icons;
}

int CountAvailable(std::string_view eventKey) { return int(Load(eventKey).size()); }

const engine::Sprite* LoadAtlasSprite(std::string_view eventKey, std::string_view spriteName) {
    return FindSprite(ItemSpriteReference::Content(GetContentGroup(eventKey), std::string(spriteName)));
}

const engine::Sprite* LoadAtlasSpriteFromLegacyResourcePath(std::string_view resourcePath) {
    auto parsed = TryParseLegacyResourcePath(resourcePath);
    return parsed ? LoadAtlasSprite(parsed->first, parsed->second) : nullptr;
}

std::optional<std::pair<std::string, std::string>> TryParseLegacyResourcePath(std::string_view resourcePath) {
    std::vector<std::string> parts = engine::Split(engine::ReplaceAll(std::string(resourcePath), "\\", "/"), '/');
    if (parts.size() != 4 || parts[0] != "event" || parts[1].empty() || parts[2] != "icons" || parts[3].empty())
        return {};
    return std::pair(parts[1], parts[3]);
}

}   // namespace EventIconLoader

void CurrencyImporter::SetCurrencies(const std::string& eventPath, EventMode loadMode) {
    if (loadMode != EventMode::Resources) return;
    for (int i = 0; i < 4; ++i) {
        if (const engine::Sprite* icon = engine::FindSprite(fmt::format("{}/currency/currency_{}", eventPath, i + 1)))
            engine::ReplaceInlineSprite(fmt::format("CurrencyTemplate_{}", i), *icon);
    }
}

}   // namespace game
