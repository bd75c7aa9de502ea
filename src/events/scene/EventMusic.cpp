// Each event names its music; the music event composes its own.

#include "events/rules/LteServer.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"

namespace game {

namespace {

// The piece of the music event gains an instrument with each of these.
std::string MusicEventBgm() {
    std::string track = ItemInfo::FindItem("lte_music_g_notes").OwnsAnyAmountOf() ? "bgmMusic" : "bgmMusicBlank";
    constexpr std::pair<const char*, const char*> INSTRUMENTS[] = {
        {"lte_music_g_sound_waves", "bgmMusic2"}, {"lte_music_g_just_a_theory", "bgmMusic3"},
        {"lte_music_g_innovation", "bgmMusic4"},  {"lte_music_g_instruments", "bgmMusic5"},
        {"lte_music_g_inventions", "bgmMusic6"},  {"lte_music_g_history", "bgmMusic7"},
        {"lte_music_r_end", "bgmMusic7"},
    };
    for (auto [item, next] : INSTRUMENTS) {
        if (ItemInfo::FindItem(item).OwnsAnyAmountOf()) track = next;
    }
    return track;
}

std::string EventBgm() {
    const LTEData* event = LteServer::loadedData();
    if (!event) return "bgmLteFungi";
    return event->LTE_Name == "music" ? MusicEventBgm() : event->bgm;
}

const RegisterMusic music(SimulationOrigin::Event, EventBgm);

}   // namespace

}   // namespace game
