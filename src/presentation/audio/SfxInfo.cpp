#include "presentation/audio/SfxInfo.h"

#include "engine/base/Lasting.h"
#include "engine/base/Random.h"

namespace game {

// Sounds have dice of their own, so that the game's dice fall alike whatever is heard.
static engine::Random& Dice() {
    static engine::Lasting<std::optional<engine::Random>> dice;
    if (!*dice) *dice = engine::random();
    return **dice;
}

engine::AudioClip* SfxInfo::GetClip() {
    if (clips.empty()) return clip;
    if (variationMode == VariationMode::Simultaneous) {
        auto found = std::ranges::find_if(clips, [](auto* each) { return each != nullptr; });
        return found == clips.end() ? nullptr : *found;
    }
    int count = int(clips.size());
    int index = variationMode == VariationMode::Random ? Dice().Range(0, count) : variationIndex;
    if (variationMode == VariationMode::Linear) variationIndex = (variationIndex + 1) % count;
    ClipSelected.Raise(*this, index);
    return clips[size_t(index)];
}

std::vector<engine::AudioClip*> SfxInfo::GetClips() {
    std::vector<engine::AudioClip*> found;
    if (variationMode == VariationMode::Simultaneous && !clips.empty()) {
        std::ranges::copy_if(clips, std::back_inserter(found), [](auto* each) { return each != nullptr; });
    } else if (engine::AudioClip* next = GetClip()) {
        found.push_back(next);
    }
    return found;
}

}   // namespace game
