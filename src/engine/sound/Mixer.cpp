#include "engine/sound/Mixer.h"

#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/base/TakeOut.h"
#include "engine/system/Loop.h"

namespace engine {

namespace {

constexpr float SILENCE = -80;   // decibels
constexpr size_t BLOCK = 512;    // frames in which knobs glide to where they were turned
constexpr float OPEN = 20000;    // a low pass at this cutoff lets everything through
constexpr float SHUT = 10;       // and so does a high pass at this one

// A filter of two poles that stays calm while its cutoff moves. Answers what is below the cutoff and what is above.
std::pair<float, float> Split(Voice::Filter& state, float input, float g) {
    float k = std::numbers::sqrt2_v<float>;
    float high = (input - (k + g) * state.band - state.low) / (1 + g * (g + k));
    float band = g * high + state.band;
    float low = g * band + state.low;
    state.band = g * high + band;
    state.low = g * band + low;
    return {low, high};
}

float Coefficient(float cutoff) { return std::tan(std::numbers::pi_v<float> * cutoff / AudioClip::RATE); }

// Goes a part of the way from where a cutoff is to where it shall be; in octaves, as one hears it.
float Glide(float from, float to) { return from * std::pow(to / from, 0.15f); }

// Loud moments are rounded off instead of cut.
float Limit(float value) {
    constexpr float KNEE = 0.8f;
    float size = std::abs(value);
    if (size <= KNEE) return value;
    float over = (size - KNEE) / (1 - KNEE);
    return std::copysign(KNEE + (1 - KNEE) * over / (1 + over), value);
}

// Reads a clip at any speed, around its end when it loops.
class Reader {
public:
    Reader(const Samples& samples, int64_t frames, bool loops)
        : values(samples.values.data()), frames(frames), loops(loops) {}

    float At(int64_t frame, size_t side) const {
        if (frame < 0 || frame >= frames) {
            if (!loops) return 0;
            frame = (frame % frames + frames) % frames;
        }
        return float(values[size_t(frame) * 2 + side]) / 32768;
    }
    // A smooth curve through the four samples around the position.
    float Between(int64_t frame, float t, size_t side) const {
        float a = At(frame - 1, side), b = At(frame, side), c = At(frame + 1, side), d = At(frame + 2, side);
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    }

private:
    const int16_t* values;
    int64_t frames;
    bool loops;
};

// How loud a voice is to be at the end of a stretch of this many frames.
float NextGain(Voice& voice, size_t frames) {
    const MixerGroup* group = voice.group;
    bool isStopping = voice.isStopping;
    float step = voice.fade > 0 ? float(frames) / (voice.fade * AudioClip::RATE) : 1;
    voice.faded = std::clamp(voice.faded + (isStopping ? -step : step), 0.0f, 1.0f);
    if (isStopping && voice.faded == 0) voice.hasEnded = true;
    return voice.isMuted ? 0 : voice.faded * voice.volume * (group ? group->Gain() : 1);
}

// Adds the next part of a voice to the sum.
void Add(Voice& voice, std::span<float> stereo) {
    const Samples& samples = *voice.samples;
    if (samples.failed) voice.hasEnded = true;
    bool loops = voice.loops;
    double position = voice.position, pitch = voice.pitch;
    size_t count = stereo.size() / 2;
    // A clip that is still being decoded is waited for.
    double needed = std::min(position + pitch * double(count) + 3, double(voice.frames));
    if (voice.hasEnded || double(samples.ready) < needed) return;

    float target = NextGain(voice, count);
    float gain = voice.gain >= 0 ? voice.gain : voice.fade > 0 ? 0 : target;
    float step = (target - gain) / float(count);
    voice.gain = target;

    float low = voice.lowPass, high = voice.highPass;
    if (voice.lowCutoff == 0) voice.lowCutoff = low ? low : OPEN;
    if (voice.highCutoff == 0) voice.highCutoff = high ? high : SHUT;
    voice.lowCutoff = Glide(voice.lowCutoff, low ? low : OPEN);
    voice.highCutoff = Glide(voice.highCutoff, high ? high : SHUT);
    bool isLowPassed = voice.lowCutoff<OPEN * 0.95f, isHighPassed = voice.highCutoff> SHUT * 1.05f;
    float lowG = isLowPassed ? Coefficient(voice.lowCutoff) : 0,
          highG = isHighPassed ? Coefficient(voice.highCutoff) : 0;

    Reader reader(samples, voice.frames, loops);
    for (size_t i = 0; i < count; ++i) {
        if (position >= double(voice.frames)) {
            if (!loops) {
                voice.hasEnded = true;
                break;
            }
            position = std::fmod(position, double(voice.frames));
        }
        gain += step;
        auto frame = int64_t(position);
        auto t = float(position - double(frame));
        for (size_t side = 0; side < 2; ++side) {
            float value = t == 0 ? reader.At(frame, side) : reader.Between(frame, t, side);
            if (isLowPassed) value = Split(voice.lowPassed[side], value, lowG).first;
            if (isHighPassed) value = Split(voice.highPassed[side], value, highG).second;
            stereo[i * 2 + side] += gain * value;
        }
        position += pitch;
    }
    voice.position = position;
}

}   // namespace

float DecibelsToGain(float decibels) { return decibels <= SILENCE ? 0 : std::pow(10.0f, decibels / 20); }
float GainToDecibels(float gain) { return gain <= 0 ? SILENCE : std::max(SILENCE, 20 * std::log10(gain)); }

Mixer& mixer() {
    static Mixer& mixer = *new Mixer;
    return mixer;
}

Mixer::Mixer() {
    loop().OnInput.Connect([this] { RunFrame(); });
}

void Mixer::Start(std::shared_ptr<Voice> voice) {
    std::lock_guard lock(mutex);
    voices.push_back(std::move(voice));
}

void Mixer::RunFrame() {
    if (!isHeard) {
        double frames = clocks().RealDeltaTime() * AudioClip::RATE + skipped;
        skipped = frames - std::floor(frames);
        Skip(int64_t(frames));
    }
    // Voices that have ended are dropped here, so that their samples are never freed by the sound thread.
    std::vector<std::shared_ptr<Voice>> ended;
    std::lock_guard lock(mutex);
    ended = TakeOut(voices, [](auto& voice) { return voice->hasEnded.load(); });
}

void Mixer::Skip(int64_t frames) {
    std::lock_guard lock(mutex);
    for (auto& voice : voices) {
        int64_t heard = std::clamp<int64_t>(clock + frames - voice->start, 0, frames);
        double position = voice->position + double(heard) * voice->pitch;
        if (voice->isStopping || (!voice->loops && position >= double(voice->frames))) {
            voice->hasEnded = true;
        } else {
            voice->position = std::fmod(position, double(voice->frames));
        }
    }
    clock += frames;
}

void Mixer::Mix(std::span<float> stereo) {
    std::lock_guard lock(mutex);
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    for (size_t done = 0; done < stereo.size();) {
        std::span<float> block = stereo.subspan(done, std::min(2 * BLOCK, stereo.size() - done));
        int64_t frames = int64_t(block.size()) / 2;
        for (auto& voice : voices) {
            int64_t silent = std::max<int64_t>(0, voice->start - clock);
            if (!voice->samples || (voice->isStopping && voice->gain < 0)) voice->hasEnded = true;   // never heard
            if (!voice->hasEnded && silent < frames) Add(*voice, block.subspan(size_t(silent) * 2));
        }
        clock += frames;
        done += block.size();
    }
    for (float& value : stereo) value = Limit(value);
}

const MixerGroup& Mixer::AddGroup(std::string name, std::vector<std::string> volumes) {
    std::unique_ptr<MixerGroup>& group = groups[name];
    if (!group) group = std::make_unique<MixerGroup>();
    group->name = std::move(name);
    group->volumes = std::move(volumes);
    for (auto& volume : group->volumes) SetVolume(volume, 0);
    return *group;
}

const MixerGroup* Mixer::FindGroup(std::string_view name) const {
    auto found = groups.find(name);
    return found == groups.end() ? nullptr : found->second.get();
}

void Mixer::SetVolume(std::string_view volume, float decibels) {
    auto found = volumes.find(volume);
    if (found == volumes.end()) {
        volumes.emplace(volume, decibels);
    } else {
        found->second = decibels;
    }
    for (auto& [name, group] : groups) {
        float gain = 1;
        for (auto& each : group->volumes) gain *= DecibelsToGain(Volume(each));
        group->gain = gain;
    }
}

float Mixer::Volume(std::string_view volume) const {
    auto found = volumes.find(volume);
    return found == volumes.end() ? 0 : found->second;
}

}   // namespace engine
