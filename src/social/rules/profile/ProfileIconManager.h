#pragma once

#include "social/rules/profile/AvatarTable.h"

namespace engine {
struct Sprite;
}

namespace game {

// The game's avatars: which of them a player may choose, and what each looks like.
class ProfileIconManager {
public:
    static constexpr const char* DEFAULT_PICTURE = "sprites/uiNoBake/basic_profile";

    static const AvatarTable& Table();   // built, and its faults logged, at the first question

    static std::string CanonicalizeAvatarValue(std::string_view value) { return Table().Canonicalize(value); }
    // Null for an avatar of a pack, and for an unknown one.
    static const ProfileIcon* GetIconFromURL(std::string_view url);
    static std::string ModelOf(std::string_view url);                 // the model's path; "" if it is no figure
    static std::string GetURLFromStoreID(std::string_view storeID);   // a pack's first avatar; "" if there is none

    // Lists single icons, the free ones, then packs; each avatar once.
    static std::vector<std::string> EnumerateAvailableAvatarValues(
        const std::function<bool(const std::string& itemId)>& ownsItem);

    // Never null. The value may be another player's: only values of the table are used as paths.
    static const engine::Sprite* GetIcon(std::string_view url);
    static void ClearTextureSpriteCache();
};

}   // namespace game
