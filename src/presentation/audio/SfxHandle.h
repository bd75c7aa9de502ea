#pragma once

#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"

namespace game {

// One of the loudspeakers that sound effects share. The loudspeaker carries the id of the sound that it plays now.
class SfxEntry : public engine::Mortal {
public:
    static constexpr int64_t IDLE = -1;

    int64_t sfxId = IDLE;
    engine::Ref<engine::AudioSource> src;
    bool bLocked = false;   // taken although silent: the sound loops, or is still to start
    float volume = 1;

    bool IsFree() const { return !bLocked && src && !src->IsPlaying(); }
    void SetVolume(float volume);
    void FadeOut(float overDuration);
    void Stop();

private:
    friend class AudioController;
    engine::Tween fadeTween;
};

// The answer to a request for a sound. The caller can keep a handle for any time: once the sound is over, the handle
// does nothing any more, and never harms the sound that came after it.
class SfxHandle {
public:
    SfxHandle() = default;   // the handle of a request that was refused
    SfxHandle(SfxEntry& entry, float volumeMultiplier);
    // Makes one handle for sounds that play together.
    static SfxHandle Combine(std::vector<SfxHandle> handles);

    bool IsValid() const;
    bool IsActive() const;   // whether the sound can still be heard, or is still to come
    void SetVolume(float volume);
    void FadeOut(float overDuration);   // in seconds; a sound that loops stops then
    void Cancel();
    void InvalidateHandle();   // the sound goes on without this handle
    bool GetSpectrumData(std::span<float> samples, engine::SpectrumWindow window) const;

    // --- For tests and tools

    bool WasHandleCancelled() const { return handleCancelled; }

private:
    friend class AudioController;
    int64_t sfxId = SfxEntry::IDLE;
    engine::Ref<SfxEntry> entry;
    bool handleCancelled = true;
    float volumeMultiplier = 1;
    std::vector<SfxHandle> layers;
};

}   // namespace game
