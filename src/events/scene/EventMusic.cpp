// Each event names its music.

#include "items/EventData.h"
#include "items/ItemInfo.h"
#include "items/NamesOfEvents.h"
#include "presentation/audio/AudioController.h"

namespace game {

namespace {

std::string EventBgm() {
    const LTEData* event = LTEData::playing;
    if (!event) return NamesOfEvents::MUSIC_WITHOUT_EVENT;
    std::string track = event->bgm;
    for (const auto& [item, next] : event->musicOfItems) {
        if (ItemInfo::FindItem(item).OwnsAnyAmountOf()) track = next;
    }
    return track;
}

const RegisterMusic music(SimulationOrigin::Event, EventBgm);

}   // namespace

}   // namespace game
