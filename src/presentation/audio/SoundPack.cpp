#include "presentation/audio/SoundPack.h"

#include "items/ItemInfo.h"

namespace game {

namespace {

// A pack's item, and what the ids of its sounds begin with: "cartoon/tap".
constexpr std::pair<const char*, const char*> PACKS[] = {
    {"store_sound_pack_8bit", "8bit"},
    {"store_sound_pack_animal", "animal"},
    {"store_sound_pack_cartoon", "cartoon"},
};

Sound_Pack MakePack(const std::string& item, const std::string& name) {
    auto id = [&](const char* slot) { return name + "/" + slot; };
    return {.info = item,
            .buy = id("buy"),
            .upgrade = id("upgrade"),
            .quantum = id("quantum"),
            .selectHUD = id("selectHUD"),
            .selectNode = id("selectNode"),
            .swipeIn = id("swipeIn"),
            .swipeOut = id("swipeOut"),
            .tap = id("tap"),
            .buttonTap = id("buttonTap"),
            .menuSwipeOpen = id("menuSwipeOpen"),
            .menuSwipeClose = id("menuSwipeClose"),
            .tooltipExpand = id("tooltipExpand"),
            .toolTipCollapse = id("toolTipCollapse"),
            .pause = id("pause"),
            .unpause = id("unpause"),
            .buyLogit = id("buyLogit")};
}

}   // namespace

Sound_Pack_Manager& Sound_Pack_Manager::instance() {
    static Sound_Pack_Manager manager;
    return manager;
}

void Sound_Pack_Manager::GetCurrentSoundPack() {
    // The store marks the one in use by an owned amount of exactly 1.
    for (auto [item, name] : PACKS) {
        const ItemInfo* info = ItemInfo::FindItemOrNull(item);
        if (!info || info->owned() != 1) continue;
        if (loaded.info != item) loaded = MakePack(item, name);
        return;
    }
    if (!loaded.info.empty() || loaded.tap.empty()) loaded = MakePack("", "glass");
}

SfxHandle PlayPackSfx(std::string Sound_Pack::* slot, float volume, float pitch) {
    return AudioController::getSingleton().PlaySfx(Sound_Pack_Manager::instance().loadedSoundPack().*slot, volume,
                                                   pitch);
}

}   // namespace game
