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
        LogError("{} can't be played", file.string());
        samples.failed = true;
        return;
    }
    constexpr int64_t FRAME = 2 * sizeof(int16_t);
    int64_t frames = int64_t(samples.values.size()) / 2;
    while (!stop.stop_requested() && samples.ready < frames) {
        char* end = reinterpret_cast<char*>(&samples.values[size_t(samples.ready * 2)]);
        int64_t room = std::min<int64_t>((frames - samples.ready) * FRAME, 1 << 16);
        long bytes = ov_read(&stream, end, int(room), 0, 2, 1, nullptr);
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        samples.ready += bytes / FRAME;
    }
    if (!stop.stop_requested() && samples.ready < frames) samples.failed = true;
    ov_clear(&stream);
}

}   // namespace

AudioClip::AudioClip(std::string name, std::filesystem::path file, int64_t frames)
    : name(std::move(name)), file(std::move(file)), frames(frames) {}

AudioClip::AudioClip(std::string name, std::vector<int16_t> values)
    : name(std::move(name)), frames(int64_t(values.size()) / 2) {
    kept = std::make_shared<Samples>();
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
    samples->values.resize(size_t(frames * 2));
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
