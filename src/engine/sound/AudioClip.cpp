#include "engine/sound/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include "engine/base/Log.h"
#include "engine/sound/Mixer.h"

namespace engine {

namespace {

// Reads the next frames, of two values each; fewer when the file ends.
int64_t Read(OggVorbis_File& stream, std::span<int16_t> values) {
    size_t done = 0;
    while (done < values.size()) {
        size_t room = std::min<size_t>((values.size() - done) * sizeof(int16_t), 1 << 16);
        long bytes = ov_read(&stream, reinterpret_cast<char*>(&values[done]), int(room), 0, 2, 1, nullptr);
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        done += size_t(bytes) / sizeof(int16_t);
    }
    return int64_t(done / 2);
}

// Runs on a thread of its own. What is there can be heard while the rest is still to come.
void Decode(std::stop_token stop, Samples& samples, const std::filesystem::path& file, int64_t frames, int64_t lead) {
    constexpr int64_t STEP = 1 << 14;
    OggVorbis_File stream;
    samples.failed = ov_fopen(file.c_str(), &stream) != 0;
    if (samples.failed) return;
    std::vector<int16_t> before(size_t(lead * 2));
    Read(stream, before);
    samples.values.resize(size_t(frames * 2));
    while (!stop.stop_requested() && !samples.failed && samples.ready < frames) {
        int64_t first = samples.ready, count = std::min(STEP, frames - first);
        samples.failed = Read(stream, std::span(samples.values).subspan(size_t(first * 2), size_t(count * 2))) < count;
        // No two copies of a sound are quite the same after they were compressed. So the end turns into what stands
        // before the beginning, and goes round without a seam.
        for (int64_t i = std::max(first, frames - lead); i < first + count; ++i) {
            float part = float(i - (frames - lead)) / float(lead);
            for (int64_t side = 0; side < 2; ++side) {
                int16_t& value = samples.values[size_t(i * 2 + side)];
                value = int16_t(float(value) + part * float(before[size_t((i - frames + lead) * 2 + side)] - value));
            }
        }
        samples.ready += count;
    }
    ov_clear(&stream);
}

}   // namespace

AudioClip::AudioClip(std::string name, std::filesystem::path file, int64_t frames, int64_t lead)
    : name(std::move(name)), file(std::move(file)), frames(frames), lead(lead) {}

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
    if (!std::filesystem::exists(file)) LogError("{} is missing; build the game again", file.string());
    samples = std::make_shared<Samples>();
    samples->decoder = std::jthread([&samples = *samples, file = file, frames = frames,
                                     lead = lead](std::stop_token stop) { Decode(stop, samples, file, frames, lead); });
    loaded = samples;
    if (!IsLong()) kept = samples;
    return samples;
}

void AudioClip::Unload() {
    if (!file.empty()) kept = nullptr;
}

}   // namespace engine
