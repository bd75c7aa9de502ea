#pragma once

#include <mutex>

#include "engine/sound/AudioClip.h"

namespace engine {

// A group of sounds, such as music. Its loudness is the product of the volumes that it names.
class MixerGroup {
public:
    const std::string& Name() const { return name; }
    float Gain() const { return gain; }

private:
    friend class Mixer;
    std::string name;
    std::vector<std::string> volumes;
    std::atomic<float> gain = 1;
};

// One clip that is playing. The main thread changes the settings; the sound thread reads them and moves the position.
struct Voice {
    std::shared_ptr<Samples> samples;   // null when nobody listens
    int64_t frames = 0;
    int64_t start = 0;   // when the voice begins, on the mixer's clock
    float fade = 0;      // seconds to fade in and out

    std::atomic<float> volume = 1, pitch = 1;
    std::atomic<bool> loops = false, isMuted = false;
    std::atomic<const MixerGroup*> group = nullptr;
    std::atomic<float> lowPass = 0, highPass = 0;   // cutoffs in Hz; 0 switches a filter off

    std::atomic<double> position = 0;   // in frames of the clip
    std::atomic<int64_t> turned = 0;    // the frames of all earlier rounds of a loop
    std::atomic<bool> isStopping = false, hasEnded = false;

    // Only for the sound thread: the last values that were heard, so that nothing jumps.
    float gain = -1, faded = 0;
    struct Filter {
        float low = 0, band = 0;
    };
    std::array<Filter, 2> lowPassed, highPassed;
    float lowCutoff = 0, highCutoff = 0;
};

// Adds all voices up. A sound device pulls the result; without one, or while it rests, the voices pass with the time of
// the frames, so that everything that depends on them goes on, and a test can ask what would sound.
class Mixer {
public:
    Mixer();

    // Seconds of sound since the start. Voices that begin at the same time of this clock begin on the same sample.
    double Time() const { return double(clock) / AudioClip::RATE; }

    void Start(std::shared_ptr<Voice> voice);

    // A group whose loudness follows these volumes, each 0 dB at first. A group that exists gets the new volumes.
    const MixerGroup& AddGroup(std::string name, std::vector<std::string> volumes);
    const MixerGroup* FindGroup(std::string_view name) const;
    // In decibels; -80 is silence.
    void SetVolume(std::string_view volume, float decibels);
    float Volume(std::string_view volume) const;

    // Whether samples are needed: true if a device plays them or a test records them.
    bool IsHeard() const { return isHeard; }
    void SetHeard(bool heard) { isHeard = heard; }

    // Ends all voices and sets all volumes to 0 dB, as when the program starts.
    void Reset();

    // The next samples, left and right in turn. The device calls it from a thread of its own.
    void Mix(std::span<float> stereo);

private:
    void RunFrame();
    void Skip(int64_t frames);

    std::mutex mutex;
    std::vector<std::shared_ptr<Voice>> voices;
    std::atomic<int64_t> clock = 0;
    double skipped = 0;   // the part of a sample that frames without a device have not yet passed
    std::atomic<bool> isHeard = false, wasMixed = false;   // `wasMixed`: since the last frame
    double rest = 0;                                       // seconds since samples were last asked for
    std::map<std::string, std::unique_ptr<MixerGroup>, std::less<>> groups;
    std::map<std::string, float, std::less<>> volumes;
};

Mixer& mixer();

float DecibelsToGain(float decibels);
float GainToDecibels(float gain);   // -80 at the least

}   // namespace engine
