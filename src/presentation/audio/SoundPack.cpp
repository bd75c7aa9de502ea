#include "presentation/audio/SoundPack.h"

#include "items/ItemInfo.h"

namespace game {

Sound_Pack_Manager& Sound_Pack_Manager::instance() {
    static Sound_Pack_Manager manager;
    return manager;
}

void Sound_Pack_Manager::GetCurrentSoundPack() {
    loaded.clear();
    for (const char* pack : {"8bit", "animal", "cartoon"}) {
        // The store marks the pack in use by an owned amount of exactly 1.
        const ItemInfo* item = ItemInfo::FindItemOrNull(std::string("store_sound_pack_") + pack);
        if (item && item->owned() == 1 && loaded.empty()) loaded = pack;
    }
}

}   // namespace game
