#include "items/ItemSprites.h"

#include "core/Room.h"
#include "engine/base/Text.h"
#include "engine/pictures/Sprite.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

using Reference = ItemSpriteReference;

std::unordered_map<int, Reference> LoadNumbers() {
    std::unordered_map<int, Reference> numbers;
    for (const engine::DataNode& line : engine::DataFile::Load(engine::ContentFolder() / "tables/item_sprites.txt"))
        if (!numbers.try_emplace(line.Int(0), Reference::Content(line.Word(1), line.Word(2))).second)
            line.Report("this number has a picture already; the first one counts");
    return numbers;
}

std::string_view DefaultAtlas(const ItemDefinition& item) {
    if (Reference::IsEventBadge(item)) return "";
    if (Reference::IsSharedAchievement(item)) return Reference::SHARED_ACHIEVEMENTS_GROUP;
    if (item.category == CategoryType::STORE) return StoreSpriteRouting::GetContentGroup(item);
    return Reference::GetDefaultContentGroup(item.origin, item.category);
}

bool HasNoPicture(const ItemInfo& item) {
    if (item.IsErrorItem()) return true;
    bool isCounter = item.category == CategoryType::STAT || item.category == CategoryType::GAME_STATE;
    return isCounter && item.spriteIndex == 0 && !item.spriteReference.HasAnyValue() &&
           item.origin == SimulationOrigin::Invalid;
}

const engine::Sprite* PictureOf(const ItemDefinition& item) {
    if (item.spriteReference.IsValid()) return FindSprite(item.spriteReference);
    if (const engine::Sprite* sprite = FindSprite(DefaultSprite(item))) return sprite;
    if (const engine::Sprite* sprite = GetLoadFolderSprite(item.type)) return sprite;
    return FindSprite(item.spriteIndex);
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

std::string_view StoreSpriteRouting::GetContentGroup(const ItemDefinition& item) {
    if (IsIndividualProfileIcon(item)) return Reference::PROFILE_CORE_GROUP;
    return item.baseCost.c > 0 ? Reference::VARADODIZ_STORE_GROUP : Reference::DURIRE_STORE_GROUP;
}

bool StoreSpriteRouting::IsIndividualProfileIcon(const ItemDefinition& item) {
    static const std::set<std::string_view> others = {"store_icon_reboot_reward_1"_id, "store_profile_border_color"_id,
                                                      "store_profile_bg_color"_id};
    return item.ContainsMetaTag(MetaTag::STORE_PROFILE_ICON) && !engine::ToLower(item.type).ends_with("_pack") &&
           !others.contains(item.type);
}

ItemSpriteReference DefaultSprite(const ItemDefinition& item) {
    std::string_view atlas = DefaultAtlas(item);
    return atlas.empty() ? Reference() : Reference::Content(atlas, item.UseDisplayType());
}

const engine::Sprite* FindSprite(const ItemSpriteReference& reference) {
    const engine::SpriteAtlas* atlas = engine::SpriteAtlas::Load(reference.AtlasResourcePath());
    return atlas ? atlas->Find(reference.SpriteName()) : nullptr;
}

const engine::Sprite* FindSprite(int number) {
    static const std::unordered_map<int, Reference> numbers = LoadNumbers();
    auto found = numbers.find(number);
    return found == numbers.end() ? nullptr : FindSprite(found->second);
}

const engine::Sprite* GetLoadFolderSprite(std::string_view spriteName) {
    return engine::FindSprite("sprites/load/" + engine::ToLower(spriteName));
}

const engine::Sprite* GetRealityEngineSprite(const ItemInfo& item) {
    if (item.category != CategoryType::ASCENSION) return nullptr;
    bool isChip = item.type.starts_with("a_reality") || item.type.starts_with("a_entropy_reality");
    return isChip ? engine::FindSprite("sprites/ui/chip") : item.icon();
}

const engine::Sprite* ItemInfo::icon() const {
    if (HasNoPicture(*this)) return nullptr;
    const ItemInfo& shown = spriteReference.IsValid() ? *this : FindItem(UseDisplayType());
    if (HasNoPicture(shown)) return nullptr;
    if (shown.origin == SimulationOrigin::Event) {
        if (const engine::Sprite* own = Rooms::Ask(&Room::eventIcon, shown)) return own;
    }

    const engine::Sprite* sprite = PictureOf(shown);
    // Glitches look alike, unless one has a picture of its own.
    if (!sprite && shown.category == CategoryType::GLITCH)
        sprite = FindSprite(Reference::Content(Reference::SIMULATION_SHARED_GROUP, "glitch"));
    return sprite ? sprite : engine::MissingSprite(shown.type);
}

}   // namespace game
