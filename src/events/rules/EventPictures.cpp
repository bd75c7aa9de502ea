#include "events/rules/EventPictures.h"

#include "engine/base/Text.h"
#include "engine/pictures/InlineSprites.h"
#include "engine/pictures/OutsidePicture.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "events/rules/ImportedTree.h"
#include "items/ItemDefinition.h"
#include "items/ItemSpriteResolver.h"

namespace game {

using engine::SpriteAtlas;

namespace EventIconLoader {

std::string GetContentGroup(std::string_view eventKey) { return fmt::format("LTE_{}", eventKey); }

std::string GetAtlasResourcePath(std::string_view eventKey) {
    return ItemSpriteReference::Content(GetContentGroup(eventKey), "").AtlasResourcePath();
}

std::string GetLegacyResourcePath(std::string_view eventKey) { return fmt::format("event/{}/icons", eventKey); }

static bool IsExported(const LTEData* event) { return event && event->loadMode == EventMode::PersistentData; }

std::vector<Icon> Load(std::string_view eventKey) {
    if (IsExported(LteServer::FindData(eventKey))) return importedTree.icons();
    std::vector<Icon> icons;
    const SpriteAtlas* atlas = SpriteAtlas::Load(GetAtlasResourcePath(eventKey));
    if (!atlas) atlas = SpriteAtlas::Load(GetLegacyResourcePath(eventKey));
    if (!atlas) return icons;
    for (const engine::Sprite& sprite : atlas->Sprites()) icons.push_back({sprite.name, &sprite});
    std::ranges::sort(icons, {}, &Icon::Name);
    return icons;
}

static const engine::Sprite* IconAt(const std::vector<Icon>& icons, int position) {
    if (position < std::ssize(icons)) return icons[size_t(position)].Sprite;
    engine::LogWarning("Bad event sprite index: {} for {}", position, position);
    return icons.empty() ? nullptr : icons.front().Sprite;
}

const engine::Sprite* FindOwnIcon(const ItemDefinition& item) {
    constexpr int POSITIONS = 1000;   // higher numbers are the game's own pictures
    const LTEData* event = EventRun::Playing();
    if (!event || item.origin != SimulationOrigin::Event) return nullptr;
    bool namesPicture = item.spriteReference.HasAnyValue();
    if (namesPicture && !IsExported(event)) return nullptr;
    std::vector<Icon> icons = Load(event->LTE_Name);
    auto own =
        std::ranges::find(icons, namesPicture ? item.spriteReference.SpriteName() : item.UseDisplayType(), &Icon::Name);
    if (own != icons.end()) return own->Sprite;
    if (!namesPicture && item.spriteIndex >= 0 && item.spriteIndex < POSITIONS) return IconAt(icons, item.spriteIndex);
    return IsExported(event) ? LoadAtlasSprite(event->LTE_Name, item.IsGenerator() ? "generator" : "research")
                             : nullptr;
}

int CountAvailable(std::string_view eventKey) { return int(Load(eventKey).size()); }

const engine::Sprite* LoadAtlasSprite(std::string_view eventKey, std::string_view spriteName) {
    return ItemSpriteResolver::TryResolve(
        ItemSpriteReference::Content(GetContentGroup(eventKey), std::string(spriteName)));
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
    engine::LogInfo("event path {}", eventPath);
    if (loadMode != EventMode::Resources) return;
    for (int i = 0; i < 4; ++i) {
        if (const engine::Sprite* icon = engine::FindSprite(fmt::format("{}/currency/currency_{}", eventPath, i + 1)))
            engine::ReplaceInlineSprite(fmt::format("CurrencyTemplate_{}", i), *icon);
    }
}

}   // namespace game
