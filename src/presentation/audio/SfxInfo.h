#pragma once

#include "engine/base/Event.h"
#include "engine/sound/AudioClip.h"

namespace game {

// A sound or a piece of music under its id: one clip or several variations, and its place in the jukebox.
class SfxInfo {
public:
    enum class VariationMode { Linear, Random, Simultaneous };
    // The pack that brings the track.
    enum class JukeBoxType { NONE, MAIN, MEZO, BEYOND_1, BEYOND_2, EVENT_1, EVENT_2 };
    enum class IconType { NONE, MAIN, MEZO, BEYOND, WEBB, FUNGI, PHILO, EXTINCT, MONEY, OCEAN };

    // Raised when a variation of a Linear or Random sound was chosen.
    inline static engine::Event<const SfxInfo&, int> ClipSelected;

    std::string id;
    std::vector<engine::AudioClip*> clips;   // null for a silent variation
    engine::AudioClip* clip = nullptr;       // the only clip, when there are no variations
    VariationMode variationMode = VariationMode::Linear;
    int variationIndex = 0;
    float volumeMultiplier = 1;

    bool isJukeboxTrack = false;
    int jukeboxPriority = 0;
    JukeBoxType jukeBoxType = JukeBoxType::NONE;
    IconType iconType = IconType::NONE;

    std::vector<engine::AudioClip*> GetAllClips() const { return clips.empty() ? std::vector{clip} : clips; }
    // The next clip; null when there is none.
    engine::AudioClip* GetClip();
    // The clips that one request plays at the same time.
    std::vector<engine::AudioClip*> GetClips();
};

}   // namespace game
