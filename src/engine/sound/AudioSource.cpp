#include "engine/sound/AudioSource.h"

namespace engine {

template <class Change>
void AudioSource::ForEachVoice(Change change) {
    if (voice) change(*voice);
    for (auto& each : once) change(*each);
}

std::shared_ptr<Voice> AudioSource::MakeVoice(AudioClip& what, double from) const {
    auto made = std::make_shared<Voice>();
    made->samples = what.Load(int64_t(from));
    made->position = from;
    made->frames = what.Frames();
    made->volume = volume;
    made->pitch = pitch;
    made->isMuted = isMuted;
    made->group = group;
    made->fade = fade;
    made->lowPass = lowPass;
    made->highPass = highPass;
    return made;
}

// An object that is being put together can play before its hooks have run.
bool AudioSource::CanBeHeard() const { return IsEnabled() && object().IsActiveInScene(); }

void AudioSource::PlayAt(double mixerTime) {
    double from = position;
    Stop();
    if (!clip || clip->Frames() == 0 || !CanBeHeard()) return;
    voice = MakeVoice(*clip, std::clamp(from * AudioClip::RATE, 0.0, double(clip->Frames() - 1)));
    voice->loops = loops;
    voice->start = std::llround(mixerTime * AudioClip::RATE);
    mixer().Start(voice);
}

void AudioSource::PlayOnce(AudioClip& what) {
    std::erase_if(once, [](auto& each) { return each->hasEnded.load(); });
    if (what.Frames() == 0 || !CanBeHeard()) return;
    once.push_back(MakeVoice(what));
    mixer().Start(once.back());
}

void AudioSource::Stop() {
    ForEachVoice([](Voice& each) { each.isStopping = true; });
    voice = nullptr;
    once.clear();
    position = 0;
}

bool AudioSource::IsPlaying() const {
    return (voice && !voice->hasEnded) || std::ranges::any_of(once, [](auto& each) { return !each->hasEnded; });
}

void AudioSource::SetClip(AudioClip* what) {
    if (clip != what) Stop();
    clip = what;
}

double AudioSource::Position() const { return voice ? voice->position / AudioClip::RATE : position; }

void AudioSource::SetPosition(double seconds) {
    bool wasPlaying = voice && !voice->hasEnded;
    if (wasPlaying) Stop();
    position = std::max(0.0, seconds);
    if (wasPlaying) Play();
}

void AudioSource::SetVolume(float to) {
    volume = to;
    ForEachVoice([&](Voice& each) { each.volume = to; });
}

void AudioSource::SetPitch(float to) {
    pitch = std::max(0.0f, to);
    ForEachVoice([&](Voice& each) { each.pitch = pitch; });
}

void AudioSource::SetLoops(bool to) {
    loops = to;
    if (voice) voice->loops = to;
}

void AudioSource::SetMuted(bool to) {
    isMuted = to;
    ForEachVoice([&](Voice& each) { each.isMuted = to; });
}

void AudioSource::SetGroup(const MixerGroup* to) {
    group = to;
    ForEachVoice([&](Voice& each) { each.group = to; });
}

void AudioSource::SetLowPass(float cutoff) {
    lowPass = cutoff;
    ForEachVoice([&](Voice& each) { each.lowPass = cutoff; });
}

void AudioSource::SetHighPass(float cutoff) {
    highPass = cutoff;
    ForEachVoice([&](Voice& each) { each.highPass = cutoff; });
}

bool AudioSource::ReadSpectrum(std::span<float> bins, SpectrumWindow window) const {
    if (!voice || voice->hasEnded || !voice->samples) return false;
    // The frames that were just heard stand before the position.
    const Samples& samples = *voice->samples;
    static std::vector<float> heard;   // static, to keep its memory from frame to frame
    heard.assign(2 * bins.size(), 0);
    float gain = voice->isMuted ? 0 : voice->volume * (group ? group->Gain() : 1);
    int64_t first = voice->turned + int64_t(voice->position) - int64_t(heard.size());
    for (size_t i = 0; i < heard.size(); ++i) {
        int64_t frame = first + int64_t(i);
        if (frame >= 0 && frame < samples.ready) heard[i] = gain * float(*samples.At(frame)) / 32768;
    }
    MeasureSpectrum(heard, bins, window);
    return true;
}

}   // namespace engine
