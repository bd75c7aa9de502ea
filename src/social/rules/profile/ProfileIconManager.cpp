#include "social/rules/profile/ProfileIconManager.h"

#include "engine/base/Digits.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "events/rules/EventPictures.h"
#include "items/ItemSpriteResolver.h"
#include "items/SheetRegistry.h"

namespace game {

using namespace engine;

namespace {

Lasting<std::map<std::string, const Sprite*>> textureSpriteCache;   // by stable id

const AvatarContent& Content() {
    static const AvatarContent content = AvatarContent::Read(DataFile::Load(ContentFolder() / "tables/avatars.txt"));
    return content;
}

const Sprite* PictureOfNumber(std::string_view value) {
    std::optional<int> number = ReadInteger<int>(value);
    return number ? SheetRegistry::TryGetOverrideSprite(*number) : nullptr;
}

const Sprite* PictureOf(const AvatarTable::AvatarDef& avatar) {
    const Sprite* picture = ItemSpriteResolver::Resolve(avatar.SpriteReference);
    if (!picture) picture = PictureOfNumber(avatar.Value);
    if (!picture) picture = EventIconLoader::LoadAtlasSpriteFromLegacyResourcePath(avatar.Value);
    return picture ? picture : engine::FindSprite(avatar.Value);
}

}   // namespace

const AvatarTable& ProfileIconManager::Table() {
    static const AvatarTable table = [] {
        AvatarTable built;
        built.Build(Content());
        for (const std::string& error : built.buildErrors) LogError("[AvatarTable] {}", error);
        return built;
    }();
    return table;
}

const ProfileIcon* ProfileIconManager::GetIconFromURL(std::string_view url) {
    const AvatarTable::AvatarDef* avatar = Table().ResolveAvatar(url);
    if (avatar && avatar->SourceIcon) return &*avatar->SourceIcon;
    auto icon = std::ranges::find(Content().profileIcons, url, &ProfileIcon::iconURL);
    return icon == Content().profileIcons.end() ? nullptr : &*icon;
}

std::string ProfileIconManager::ModelOf(std::string_view url) {
    const ProfileIcon* icon = GetIconFromURL(url);
    return icon ? icon->avatarObject : "";
}

std::string ProfileIconManager::GetURLFromStoreID(std::string_view storeID) {
    if (storeID.empty()) return "";
    for (const ProfileIcon& icon : Content().profileIcons) {
        if (icon.itemInfoReqID == storeID) return CanonicalizeAvatarValue(icon.iconURL);
    }
    for (const ProfileIconPack& pack : Content().profilePacks) {
        if (pack.itemInfoReqID == storeID && !pack.iconURLs.empty())
            return CanonicalizeAvatarValue(pack.iconURLs.front());
    }
    return "";
}

std::vector<std::string> ProfileIconManager::EnumerateAvailableAvatarValues(
    const std::function<bool(const std::string&)>& ownsItem) {
    std::vector<std::string> values;
    std::set<std::string> seen;
    auto isOpen = [&](const std::string& item) { return item.empty() || (ownsItem && ownsItem(item)); };
    auto offer = [&](std::string_view value) {
        std::string id = CanonicalizeAvatarValue(value);
        if (!value.empty() && seen.emplace(id.empty() ? value : id).second) values.emplace_back(value);
    };
    for (const ProfileIcon& icon : Content().profileIcons) {
        if (isOpen(icon.itemInfoReqID)) offer(icon.iconURL);
    }
    std::ranges::for_each(Content().FreeAvatarValues, offer);
    for (const ProfileIconPack& pack : Content().profilePacks) {
        if (isOpen(pack.itemInfoReqID)) std::ranges::for_each(pack.iconURLs, offer);
    }
    return values;
}

const Sprite* ProfileIconManager::GetIcon(std::string_view url) {
    const Sprite* picture = nullptr;
    if (const AvatarTable::AvatarDef* avatar = Table().ResolveAvatar(url)) {
        auto [cached, isNew] = textureSpriteCache->try_emplace(avatar->StableId);
        if (isNew) cached->second = PictureOf(*avatar);
        picture = cached->second;
    } else {
        picture = PictureOfNumber(url);
    }
    return picture ? picture : engine::FindSprite(DEFAULT_PICTURE);
}

void ProfileIconManager::ClearTextureSpriteCache() { textureSpriteCache->clear(); }

}   // namespace game
