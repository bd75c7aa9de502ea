#pragma once

#include "items/ItemSpriteReference.h"

namespace engine {
class DataFile;
}

namespace game {

// All profile pictures that there are. A profile names its picture by an avatar value: the stable id, or something that
// older games wrote for it.
struct AvatarIdRegistry {
    static constexpr size_t MAX_STABLE_ID_LENGTH = 20;

    struct Entry {
        std::string stableId, value;
        ItemSpriteReference spriteReference = {};
        std::vector<std::string> legacyAliases = {};
    };
    std::vector<Entry> entries;
};

// One avatar, or several, that an item of the store opens. Without an item the avatar is free.
struct ProfileIcon {
    std::string iconURL, itemInfoReqID = {};
    std::string avatarObject = {};   // the path of a model: the avatar is a figure
};
struct ProfileIconPack {
    std::string itemInfoReqID;
    std::vector<std::string> iconURLs;
};

// What content/tables/avatars.txt says.
struct AvatarContent {
    AvatarIdRegistry registry;
    std::vector<ProfileIcon> profileIcons = {};
    std::vector<ProfileIconPack> profilePacks = {};
    std::vector<std::string> FreeAvatarValues = {};   // of the avatars that everybody may use

    static AvatarContent Read(const engine::DataFile& file);
};

// Finds the avatar behind any of its values. Values are compared exactly.
class AvatarTable {
public:
    struct AvatarDef {
        std::string StableId, Value;
        ItemSpriteReference SpriteReference;
        std::string UnlockItemId = {};
        std::optional<ProfileIcon> SourceIcon = {};
    };

    // No fault stops the building: each becomes one of the `buildErrors`.
    void Build(const AvatarContent& content);
    std::vector<std::string> buildErrors;

    const AvatarDef* ResolveAvatar(std::string_view idOrLegacyValue) const;   // null for an unknown one
    // Both functions answer the stable id, or "" for the default picture.
    std::string Canonicalize(std::string_view idOrLegacyValue) const;
    std::string CanonicalizeForPublish(std::string_view idOrLegacyValue, size_t maxLength) const;

    // --- For tests and tools

    const std::map<std::string, AvatarDef, std::less<>>& Defs() const { return byStableId; }

private:
    void Register(const AvatarIdRegistry::Entry& entry);
    void AddAlias(const std::string& alias, const std::string& stableId);
    AvatarDef* Require(std::string_view value, std::string_view namedBy);

    std::map<std::string, AvatarDef, std::less<>> byStableId;
    std::map<std::string, std::string, std::less<>> byLegacyValue;   // the stable id of each older value
};

}   // namespace game
