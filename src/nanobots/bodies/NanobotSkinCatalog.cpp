#include "nanobots/bodies/NanobotSkinCatalog.h"

#include "engine/base/Random.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "stores/rules/Artifacts.h"

namespace game {

namespace {

constexpr NanobotSkinDefinition SKINS[] = {
    {"store_cos_nanobot_cat"_id, "AssistantBodyCat", "catbot_start"_sound, "catbot_switch"_sound},
    {"store_cos_nanobot_invader"_id, "AssistantBodyInvader", "invaderbot_start"_sound, "invaderbot_switch"_sound},
    {"store_cos_nanobot_bee"_id, "AssistantBodyBee", "nano_bee_start"_sound, "nano_bee_switch"_sound},
    {"store_cos_nanobot_new1"_id, "AssistantBodyNew1", "nanoemo-start"_sound, "nanoemo-switch"_sound},
    {"store_cos_nanobot_new2"_id, "AssistantBodyNew2", "nanogentleman-start"_sound, "nanogentleman-switch"_sound},
    {"store_cos_nanobot_new3"_id, "AssistantBodyNew3", "nanoduck-start"_sound, "nanoduck-switch"_sound},
    {"store_cos_nanobot_new4"_id, "AssistantBodyNew4", "nanocrab-start"_sound, "nanocrab-start"_sound},
    {"store_cos_nanobot_new5"_id, "AssistantBodyNew5", "nanocloud-start"_sound, "nanocloud-start"_sound},
    {"store_cos_nanobot_new6"_id, "AssistantBodyNew6", "nanoburger-start"_sound, "nanoburger-start"_sound},
    {"store_cos_nanobot_new7"_id, "AssistantBodyNew7", "nanocowboy-start"_sound, "nanocowboy-start"_sound},
    {"store_cos_nanobot_new8"_id, "AssistantBodyNew8", "nanoglitch-start"_sound, "nanoglitch-start"_sound},
};

const NanobotSkinDefinition* FindBy(std::string_view NanobotSkinDefinition::* field, std::string_view value) {
    auto found = std::ranges::find(SKINS, value, field);
    return found == std::end(SKINS) ? nullptr : found;
}

}   // namespace

std::span<const NanobotSkinDefinition> NanobotSkinCatalog::Definitions() { return SKINS; }

const NanobotSkinDefinition* NanobotSkinCatalog::FindByStoreItemId(std::string_view storeItemId) {
    return FindBy(&NanobotSkinDefinition::storeItemId, storeItemId);
}

const NanobotSkinDefinition* NanobotSkinCatalog::FindBySkinResource(std::string_view skinResource) {
    return FindBy(&NanobotSkinDefinition::skinResource, skinResource);
}

std::string_view NanobotSkinCatalog::ResolveSkinResource(const ItemInfo* info) {
    const NanobotSkinDefinition* skin = info ? FindByStoreItemId(info->type) : nullptr;
    return skin ? skin->skinResource : DEFAULT_BODY;
}

std::vector<ItemInfo*> NanobotSkinCatalog::CreateVariantItemList() {
    std::vector<ItemInfo*> items;
    for (const NanobotSkinDefinition& skin : SKINS) items.push_back(&ItemInfo::FindItem(skin.storeItemId));
    return items;
}

NanobotSkinCatalog::Skins NanobotSkinCatalog::GetActiveNanobotSkins() {
    Skins worn;
    for (const NanobotSkinDefinition& skin : SKINS) {
        const ItemInfo* item = ItemInfo::FindItemOrNull(skin.storeItemId);
        if (item && Artifacts::IsWorn(*item)) worn.push_back(skin.skinResource);
    }
    return worn.empty() ? Skins{DEFAULT_BODY} : worn;
}

NanobotSkinCatalog::Skins NanobotSkinCatalog::ShareOut(Skins skins, size_t bodies) {
    if (bodies < skins.size()) engine::random().Shuffle(skins);
    Skins shares;
    for (size_t i = 0; i < bodies; ++i) shares.push_back(skins[i % skins.size()]);
    return shares;
}

void NanobotSkinCatalog::PlayAudio(std::string_view skinResource, Sound sound) {
    const NanobotSkinDefinition* skin = FindBySkinResource(skinResource);
    if (skin && skin->*sound) AudioController::getSingleton().PlaySfx(skin->*sound);
}

void NanobotSkinCatalog::PlayAudioOnAllSkins(Sound sound) {
    for (std::string_view skin : GetActiveNanobotSkins()) PlayAudio(skin, sound);
}

std::string_view NanobotSkinCatalog::RandomIndex(const Skins& skins) { return engine::random().Pick(skins); }

void NanobotSkinCatalog::PlayRandomActiveAudio(Sound sound) { PlayAudio(RandomIndex(GetActiveNanobotSkins()), sound); }

}   // namespace game
