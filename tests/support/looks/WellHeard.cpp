/*
 * Judges a press by the sound requests recorded in AudioTrace, and what keeps playing by the audio
 * sources under the AudioController. The constructor empties the trace and notes the frame,
 * NoteWhatWasHit looks up the button under the last left press, and ExpectOneAnswer then reads
 * both, so they are needed in this order. The trace is static, so a second WellHeard wipes what
 * the first one has gathered.
 */
#include "support/looks/WellHeard.h"

#include <gtest/gtest.h>

#include "engine/base/Clocks.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Pointers.h"
#include "engine/sound/AudioSource.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/AudioTrace.h"
#include "ui/kit/UIButtonBase.h"

namespace game {

WellHeard::WellHeard() : frame(engine::clocks().FrameCount()) {
    AudioController::getSingleton();   // begins with a trace of its own
    AudioTrace::Clear();
    AudioTrace::Recording = true;
}

// Reads the button's state at the time of the call: one that the press has already disabled
// doesn't count. Without this call, silence passes.
void WellHeard::NoteWhatWasHit() {
    const engine::PointerEvent* mouse = engine::pointers().Last(engine::LEFT_BUTTON);
    const UIButtonBase* button = mouse && mouse->over ? mouse->over->GetInParents<UIButtonBase>() : nullptr;
    isButton = button && !button->isDisabled && button->Button() && button->Button()->IsInteractable();
}

void WellHeard::ExpectOneAnswer(std::string_view pressed) const {
    constexpr int64_t AT_ONCE = 3;   // frames
    constexpr float SOFTEST = 0.05f, LOUDEST = 1;
    std::set<std::tuple<int64_t, std::string, float>> heard;
    for (size_t i = 0; i < AudioTrace::Count(); ++i) {
        const AudioTrace::Request& sound = AudioTrace::Get(i);
        // Begun in frame 100, it judges requests up to frame 103 and skips those from 104 on.
        if (sound.frame > frame + AT_ONCE) continue;
        // A clip "pop.2" counts as "pop", so two takes in one frame are a repeat; at different
        // volumes they aren't.
        std::string name = sound.id + sound.clipName.substr(0, sound.clipName.find('.'));   // without its take
        EXPECT_TRUE(heard.emplace(sound.frame, name, sound.volume).second)
            << "\"" << pressed << "\" plays " << name << " twice at once";
        EXPECT_TRUE(sound.volume >= SOFTEST && sound.volume <= LOUDEST)
            << "\"" << pressed << "\" plays " << name << " at a volume of " << sound.volume;
    }
    EXPECT_TRUE(!isButton || !heard.empty()) << "\"" << pressed << "\" is pressed in silence";
}

static std::vector<const engine::AudioSource*> Playing(bool effects) {
    std::vector<const engine::AudioSource*> playing;
    const engine::MixerGroup* group = engine::mixer().FindGroup("Sfx");
    // Whatever is outside the "Sfx" group counts as music here.
    for (const auto* source : AudioController::getSingleton().object().GetAllInChildren<engine::AudioSource>())
        if (source->IsPlaying() && (source->Group() == group) == effects) playing.push_back(source);
    return playing;
}

std::multiset<std::string> LastingSounds() {
    std::multiset<std::string> sounds;
    for (const engine::AudioSource* source : Playing(true))
        if (source->Loops()) sounds.insert(source->Clip()->Name());
    return sounds;
}

bool IsMusicHeard() {
    return std::ranges::any_of(Playing(false), [](auto* source) { return source->Volume() > 0 && !source->IsMuted(); });
}

}   // namespace game
