/*
 * Decides which picture an item shows. ItemInfo::icon drops items that have none, turns to the
 * item that UseDisplayType names, lets the room answer for event items and then asks PictureOf.
 * That tries the item's own reference, then its default atlas, then its number. The rules that map
 * an item to an atlas group are here as well, and so are the lookup by name in "sprites/load" and
 * the cleanup between uses.
 */
#include "items/ItemSprites.h"

#include "core/Room.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "items/ItemSpriteResolver.h"
#include "items/LegacySprites.h"
#include "items/SheetRegistry.h"

namespace game {

namespace {

using Reference = ItemSpriteReference;

constexpr int LOAD_FOLDER_START = 100000;   // the first number of the pictures in "sprites/load"

// The pointers lead into the manifest, which Load keeps in a static, so they stay good after the
// call. Without a manifest the list is empty.
std::vector<const LegacySpriteIndexManifest::Entry*> LoadFolder() {
    std::vector<const LegacySpriteIndexManifest::Entry*> entries;
    if (const LegacySpriteIndexManifest* manifest = LegacySpriteIndexManifest::Load()) {
        for (const auto& entry : manifest->entries)
            if (entry.legacyIndex >= LOAD_FOLDER_START && entry.resourcePath == "sprites/load" &&
                !entry.spriteName.empty())
                entries.push_back(&entry);
    }
    return entries;
}

// The first match wins. Badges answer "" before their category is asked, which gives them an empty
// default reference and sends PictureOf on to their number.
std::string_view DefaultAtlas(const ItemDefinition& item) {
    if (Reference::IsEventBadge(item)) return "";
    if (Reference::IsSharedAchievement(item)) return Reference::SHARED_ACHIEVEMENTS_GROUP;
    if (item.category == CategoryType::STORE) return StoreSpriteRouting::GetContentGroup(item);
    return Reference::GetDefaultContentGroup(item.origin, item.category);
}

constexpr int SUPPRESSED = -1;   // the number of an item that has no picture, unless it names one

// A number of -1 means no picture only while the reference is blank. A stat or game state with
// number 0, no reference and an invalid origin is skipped as well, so icon answers null for it
// instead of looking for a placeholder.
bool ShouldSkipSpriteResolution(const ItemInfo& item) {
    if (item.IsErrorItem() || (item.spriteIndex == SUPPRESSED && !item.spriteReference.HasAnyValue())) return true;
    bool isCounter = item.category == CategoryType::STAT || item.category == CategoryType::GAME_STATE;
    return isCounter && item.spriteIndex == 0 && !item.spriteReference.HasAnyValue() &&
           item.origin == SimulationOrigin::Invalid;
}

const engine::Sprite* PictureOf(const ItemDefinition& item) {
    // A full reference is final: if its picture is missing, neither the default atlas nor the
    // number is tried.
    if (item.spriteReference.IsValid()) return ItemSpriteResolver::Resolve(item.spriteReference);
    // TryResolve keeps the log quiet here, as a missing default picture is no error while the
    // number can still answer.
    if (const engine::Sprite* sprite = ItemSpriteResolver::TryResolve(DefaultSprite(item))) return sprite;
    // getSprite would log number 0 as an error if it had no override; asking the registry directly
    // doesn't.
    if (item.spriteIndex == 0) return SheetRegistry::TryGetOverrideSprite(0);   // it names no picture
    return getSprite(item.spriteIndex);
}

}   // namespace

std::string_view ItemSpriteReference::GetDefaultContentGroup(SimulationOrigin origin) {
    switch (origin) {
        case SimulationOrigin::MainSimulation: return PRIMARY_SIMULATION_GROUP;
        case SimulationOrigin::Dinosaurs: return MESOZOIC_VALLEY_GROUP;
        case SimulationOrigin::Beyond: return BEYOND_GROUP;
        default: return "";
    }
}

std::string_view ItemSpriteReference::GetDefaultContentGroup(SimulationOrigin origin, CategoryType category) {
    return category == CategoryType::ACHIEVEMENT ? ACHIEVEMENTS_GROUP : GetDefaultContentGroup(origin);
}

// The category is required besides a tag, so a tagged item that is no achievement fails both tests
// below.
static bool IsAchievementOf(const ItemDefinition& item, std::initializer_list<MetaTag> kinds) {
    return item.category == CategoryType::ACHIEVEMENT &&
           std::ranges::any_of(kinds, [&](MetaTag kind) { return item.ContainsMetaTag(kind); });
}

bool ItemSpriteReference::IsEventBadge(const ItemDefinition& item) {
    return IsAchievementOf(item, {MetaTag::ACHIEVEMENT_BADGE, MetaTag::ACHIEVEMENT_BADGE_INIVS});
}

bool ItemSpriteReference::IsSharedAchievement(const ItemDefinition& item) {
    using enum MetaTag;
    return IsAchievementOf(item, {ACHIEVEMENT_STORY, ACHIEVEMENT_SECRET, ACHIEVEMENT_SUPPORTER});
}

// Icons are sorted out before the price is looked at. For the rest, a baseCost.c above 0 picks the
// Varadodiz group, and 0 or less the Durire group.
std::string_view StoreSpriteRouting::GetContentGroup(const ItemDefinition& item) {
    if (IsIndividualProfileIcon(item)) return Reference::PROFILE_CORE_GROUP;
    return item.baseCost.c > 0 ? Reference::VARADODIZ_STORE_GROUP : Reference::DURIRE_STORE_GROUP;
}

bool StoreSpriteRouting::IsIndividualProfileIcon(const ItemDefinition& item) {
    // Built once, at the first call. These ids don't count as icons even if they carry the icon
    // tag.
    static const std::set<std::string_view> others = {"store_icon_reboot_reward_1"_id, "store_profile_border_color"_id,
                                                      "store_profile_bg_color"_id};
    // Only the ending is compared in lower case, so "X_PACK" is a pack too, while the ids above
    // must match exactly.
    return item.ContainsMetaTag(MetaTag::STORE_PROFILE_ICON) && !engine::ToLower(item.type).ends_with("_pack") &&
           !others.contains(item.type);
}

ItemSpriteReference DefaultSprite(const ItemDefinition& item) {
    std::string_view atlas = DefaultAtlas(item);
    // The picture is sought under UseDisplayType rather than the item's own id, so an item that
    // displays as another shares its picture.
    return atlas.empty() ? Reference() : Reference::Content(atlas, item.UseDisplayType());
}

const engine::Sprite* GetLoadFolderSprite(std::string_view spriteName) {
    // Built once and kept through UnloadCleanup. It holds numbers, not sprites, so the sprite is
    // fetched anew at each call. If two names differ only in case, try_emplace keeps the first.
    static const auto loadFolderIndexByName = [] {
        std::unordered_map<std::string, int> numbers;
        for (const auto* entry : LoadFolder())
            numbers.try_emplace(engine::ToLower(entry->spriteName), entry->legacyIndex);
        return numbers;
    }();
    auto found = loadFolderIndexByName.find(engine::ToLower(spriteName));
    return found == loadFolderIndexByName.end() ? nullptr : getSprite(found->second);
}

const engine::Sprite* GetRealityEngineSprite(const ItemInfo& item) {
    if (item.category != CategoryType::ASCENSION) return nullptr;
    bool isChip = item.type.starts_with("a_reality") || item.type.starts_with("a_entropy_reality");
    return isChip ? engine::FindSprite("sprites/ui/chip") : item.icon();
}

// The registry's override is the only source, so a number without one gives null. The set limits
// the log to one line for each number, and retired numbers aren't logged at all.
const engine::Sprite* getSprite(int num) {
    if (const engine::Sprite* sprite = SheetRegistry::TryGetOverrideSprite(num)) return sprite;
    static engine::Lasting<std::set<int>> reported;
    if (!SheetRegistry::IsRuntimeRetired(num) && reported->insert(num).second)
        engine::LogError(
            "[SheetRegistry] sprite index {} has no loadable manifest override; legacy runtime fallback is disabled "
            "(source '{}')",
            num, SheetRegistry::ResolveBand(num).ResourcePath);
    return nullptr;
}

const engine::Sprite* ItemInfo::icon() const {
    if (ShouldSkipSpriteResolution(*this)) return nullptr;
    // An item with a full reference is shown as itself. Otherwise another item may take its place,
    // and that one has to pass the skip test too, since it can be suppressed when the first isn't.
    const ItemInfo& shown = spriteReference.IsValid() ? *this : FindItem(UseDisplayType());
    if (ShouldSkipSpriteResolution(shown)) return nullptr;
    if (shown.origin == SimulationOrigin::Event) {
        // Null from the room means that it has no picture to offer, and the usual search goes on.
        if (const engine::Sprite* own = Rooms::Ask(&Room::eventIcon, shown)) return own;
    }

    const engine::Sprite* sprite = PictureOf(shown);
    // Glitches look alike, unless one has a picture of its own.
    if (!sprite && shown.category == CategoryType::GLITCH)
        sprite = ItemSpriteResolver::Resolve(Reference::SimulationShared("glitch"));
    return sprite ? sprite : engine::MissingSprite(shown.type);
}

void SuppressSpriteForRuntimeProjection(ItemDefinition& item) {
    // Both fields have to change: with a reference left, ShouldSkipSpriteResolution would let the
    // item through despite its -1.
    item.spriteReference = {};
    item.spriteIndex = SUPPRESSED;
}

void OverwriteSpriteIndexes() {
    // Names that belong to no item are passed over. If a name occurs twice, the later number
    // stays, whereas GetLoadFolderSprite keeps the first.
    for (const auto* entry : LoadFolder())
        if (ItemInfo* item = ItemInfo::FindItemOrNull(entry->spriteName)) item->spriteIndex = entry->legacyIndex;
}

void UnloadCleanup() {
    SheetRegistry::InvalidateForSceneUnload();
    ItemSpriteResolver::Invalidate();
}

}   // namespace game
