#include "engine/sound/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include "engine/base/Log.h"
#include "engine/sound/Mixer.h"

namespace engine {

namespace {

// Runs on a thread of its own. What is there can be heard while the rest is still to come.
void Decode(std::stop_token stop, Samples& samples, const std::filesystem::path& file) {
    OggVorbis_File stream;
    if (ov_fopen(file.c_str(), &stream) != 0) {
        samples.failed = true;
        return;
    }
    int64_t frames = int64_t(samples.values.size()) / samples.channels;
    while (!stop.stop_requested() && samples.ready < frames) {
        int64_t room = (frames - samples.ready) * samples.channels * int64_t(sizeof(int16_t));
        char* end = reinterpret_cast<char*>(&samples.values[size_t(samples.ready * samples.channels)]);
        long bytes = ov_read(&stream, end, int(std::min<int64_t>(room, 1 << 16)), 0, 2, 1, nullptr);
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        samples.ready += bytes / long(sizeof(int16_t)) / samples.channels;
    }
    if (!stop.stop_requested() && samples.ready < frames) samples.failed = true;
    ov_clear(&stream);
}

}   // namespace

AudioClip::AudioClip(std::string name, std::filesystem::path file, int channels, int64_t frames)
    : name(std::move(name)), file(std::move(file)), channels(channels), frames(frames) {}

AudioClip::AudioClip(std::string name, int channels, std::vector<int16_t> values)
    : name(std::move(name)), channels(channels), frames(int64_t(values.size()) / channels) {
    kept = std::make_shared<Samples>();
    kept->channels = channels;
    kept->values = std::move(values);
    kept->ready = frames;
    loaded = kept;
}

AudioClip::LoadState AudioClip::State() const {
    if (!mixer().IsHeard()) return LoadState::Loaded;
    std::shared_ptr<Samples> samples = loaded.lock();
    if (!samples) return LoadState::Unloaded;
    if (samples->failed) return LoadState::Failed;
    return samples->ready < frames ? LoadState::Loading : LoadState::Loaded;
}

std::shared_ptr<Samples> AudioClip::Load() {
    std::shared_ptr<Samples> samples = loaded.lock();
    if (samples || !mixer().IsHeard()) return samples;
    samples = std::make_shared<Samples>();
    samples->channels = channels;
    samples->values.resize(size_t(frames * channels));
    samples->decoder =
        std::jthread([&samples = *samples, file = file](std::stop_token stop) { Decode(stop, samples, file); });
    loaded = samples;
    if (!IsLong()) kept = samples;
    return samples;
}

void AudioClip::Unload() {
    if (!file.empty()) kept = nullptr;
}

}   // namespace engine
