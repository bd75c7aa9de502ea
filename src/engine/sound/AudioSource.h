#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Spectrum.h"

namespace engine {

// Plays sounds for its object: one clip at a time, with settings that can change while it plays. A source that is
// disabled falls silent.
class AudioSource : public Component {
public:
    void Play() { PlayAt(0); }
    void PlayAt(double mixerTime);    // exactly at this time, or at once if it has passed
    void PlayOnce(AudioClip& clip);   // without stopping the other sounds of this source
    void Stop();
    bool IsPlaying() const;   // also while the source waits for the time of PlayAt

    AudioClip* Clip() const { return clip; }
    void SetClip(AudioClip* clip);   // stops the old clip; clips live as long as the program
    double Position() const;         // in seconds
    void SetPosition(double seconds);

    float Volume() const { return volume; }
    void SetVolume(float volume);
    float Pitch() const { return pitch; }
    void SetPitch(float pitch);
    bool Loops() const { return loops; }
    void SetLoops(bool loops);
    bool IsMuted() const { return isMuted; }
    void SetMuted(bool muted);
    const MixerGroup* Group() const { return group; }
    void SetGroup(const MixerGroup* group);
    void SetFade(float seconds) { fade = seconds; }   // how long clips that begin from now on fade in and out
    // Cutoffs in Hz; 0 switches the filter off.
    void SetLowPass(float cutoff);
    void SetHighPass(float cutoff);

    // How loud each of the frequencies between 0 and half the rate is just now, in a power of 2 of bins. False when the
    // source is silent.
    bool ReadSpectrum(std::span<float> bins, SpectrumWindow window = SpectrumWindow::Blackman) const;

    void OnDisable() override { Stop(); }

private:
    bool CanBeHeard() const;
    std::shared_ptr<Voice> MakeVoice(AudioClip& clip, double from = 0) const;   // `from` is a frame
    template <class Change>
    void ForEachVoice(Change change);

    AudioClip* clip = nullptr;
    double position = 0;   // where the next clip begins
    float volume = 1, pitch = 1, lowPass = 0, highPass = 0, fade = 0;
    bool loops = false, isMuted = false;
    const MixerGroup* group = nullptr;
    std::shared_ptr<Voice> voice;
    std::vector<std::shared_ptr<Voice>> once;
};

}   // namespace engine
