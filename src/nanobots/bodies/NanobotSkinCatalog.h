#pragma once

#include "core/SoundId.h"

namespace game {

class ItemInfo;

struct NanobotSkinDefinition {
    std::string_view storeItemId, skinResource;
    SoundId startSfx, switchSfx, endSfx{};
};

// What nanobots can wear. The store sells the skins, and several can be worn at once: the fleet then shares them out.
class NanobotSkinCatalog {
public:
    static constexpr std::string_view DEFAULT_BODY = "AssistantBodyV3";
    using Skins = std::vector<std::string_view>;

    static std::span<const NanobotSkinDefinition> Definitions();
    static const NanobotSkinDefinition* FindByStoreItemId(std::string_view storeItemId);   // null if there is none
    static const NanobotSkinDefinition* FindBySkinResource(std::string_view skinResource);
    static std::vector<ItemInfo*> CreateVariantItemList();

    static Skins GetActiveNanobotSkins();   // the default while none is worn
    // A skin for each of so many bodies: by turns, or by chance if there are more skins than bodies.
    static Skins ShareOut(Skins skins, size_t bodies);

    using Sound = SoundId NanobotSkinDefinition::*;
    static void PlayAudio(std::string_view skinResource, Sound sound);
    static void PlayRandomActiveAudio(Sound sound);
    static void PlayRandomActiveStartAudio() { PlayRandomActiveAudio(&NanobotSkinDefinition::startSfx); }
    static void PlayRandomActiveSwitchAudio() { PlayRandomActiveAudio(&NanobotSkinDefinition::switchSfx); }
    static void PlayRandomActiveEndAudio() { PlayRandomActiveAudio(&NanobotSkinDefinition::endSfx); }

    // --- For tests and tools

    static std::string_view ResolveSkinResource(const ItemInfo* info);   // the default for what is no skin
    static std::string_view RandomIndex(const Skins& skins);             // one of them, which must not be none
    static void PlayAudioOnAllSkins(Sound sound);
    static void PlayStartAudioOnAllSkins() { PlayAudioOnAllSkins(&NanobotSkinDefinition::startSfx); }

    // --- Called by nobody today

    static void PlayStartAudio(std::string_view skin) { PlayAudio(skin, &NanobotSkinDefinition::startSfx); }
    static void PlaySwitchAudio(std::string_view skin) { PlayAudio(skin, &NanobotSkinDefinition::switchSfx); }
    static void PlayEndAudio(std::string_view skin) { PlayAudio(skin, &NanobotSkinDefinition::endSfx); }
    static void PlaySwitchAudioOnAllSkins() { PlayAudioOnAllSkins(&NanobotSkinDefinition::switchSfx); }
    static void PlayEndAudioOnAllSkins() { PlayAudioOnAllSkins(&NanobotSkinDefinition::endSfx); }
};

}   // namespace game
