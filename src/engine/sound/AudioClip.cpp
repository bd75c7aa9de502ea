#include "engine/sound/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include <condition_variable>
#include <mutex>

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

// Compression changes each copy of a sound a little. So the clip's end is faded into the lead before its beginning,
// which lets the clip repeat without a seam. `first` is the place in the clip where the values begin.
void CloseTheRound(std::span<int16_t> values, int64_t first, int64_t frames, std::span<const int16_t> before) {
    int64_t lead = int64_t(before.size()) / 2, end = first + int64_t(values.size()) / 2;
    for (int64_t i = std::max(first, frames - lead); i < end; ++i) {
        float part = float(i - (frames - lead)) / float(lead);
        for (int64_t side = 0; side < 2; ++side) {
            int16_t& value = values[size_t((i - first) * 2 + side)];
            value = int16_t(float(value) + part * float(before[size_t((i - frames + lead) * 2 + side)] - value));
        }
    }
}

// Waits a moment, until the voice has played more and leaves room for new frames.
void WaitForRoom(const std::stop_token& stop) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any().wait_for(lock, stop, std::chrono::seconds(1), [] { return false; });
}

// Runs on a thread of its own. The decoded part can be played while the rest is still to come.
void Decode(const std::stop_token& stop, Samples& samples, const std::filesystem::path& file, int64_t frames,
            int64_t lead, int64_t from) {
    constexpr int64_t STEP = 1 << 14, STAYS = AudioClip::RATE;   // a second stays, for spectrums
    OggVorbis_File stream;
    samples.failed = ov_fopen(file.c_str(), &stream) != 0;
    if (samples.failed) return;
    std::vector<int16_t> before(size_t(lead * 2));
    Read(stream, before);
    samples.values.resize(size_t(samples.room * 2));
    samples.ready = from;
    if (from > 0) samples.failed = ov_pcm_seek(&stream, lead + from) != 0;
    bool hasRoomForAll = samples.room == frames;
    while (!stop.stop_requested() && !samples.failed && samples.ready < Samples::ALL) {
        int64_t next = samples.ready, first = next % frames;
        int64_t count = std::min({STEP, frames - first, samples.InARow(next)});
        if (!hasRoomForAll && next + count > samples.heard - STAYS + samples.room) {
            WaitForRoom(stop);
            continue;
        }
        std::span<int16_t> values =
            std::span(samples.values).subspan(size_t(next % samples.room * 2), size_t(count * 2));
        bool isRead = Read(stream, values) == count, isRound = first + count == frames;
        CloseTheRound(values, first, frames, before);
        if (isRound && !hasRoomForAll) isRead &= ov_pcm_seek(&stream, lead) == 0;
        samples.failed = !isRead;
        samples.ready = isRound && hasRoomForAll ? Samples::ALL : next + count;
    }
    ov_clear(&stream);
}

}   // namespace

AudioClip::AudioClip(std::string name, std::filesystem::path file, int64_t frames, int64_t lead)
    : name(std::move(name)), file(std::move(file)), frames(frames), lead(lead) {}

AudioClip::AudioClip(std::string name, std::vector<int16_t> values)
    : name(std::move(name)), frames(int64_t(values.size()) / 2) {
    kept = std::make_shared<Samples>(frames);
    kept->values = std::move(values);
    kept->ready = Samples::ALL;
    loaded = kept;
}

AudioClip::LoadState AudioClip::State() const {
    if (!mixer().IsHeard()) return LoadState::Loaded;
    std::shared_ptr<Samples> samples = loaded.lock();
    if (!samples) return LoadState::Unloaded;
    if (samples->failed) return LoadState::Failed;
    bool isLoaded = IsLong() ? samples->ready > 0 : samples->ready == Samples::ALL;
    return isLoaded ? LoadState::Loaded : LoadState::Loading;
}

std::shared_ptr<Samples> AudioClip::Load(int64_t from) {
    constexpr int64_t ROOM = 1 << 19;   // eleven seconds
    bool isMusic = IsLong() && !file.empty();
    std::shared_ptr<Samples> samples = loaded.lock();
    if ((samples && !isMusic) || !mixer().IsHeard()) return samples;
    if (!isMusic) from = 0;
    samples = std::make_shared<Samples>(isMusic ? ROOM : frames);
    samples->heard = from;   // the voice may go on before the decoder begins
    samples->decoder = std::jthread(
        [&samples = *samples, file = file, frames = frames, lead = lead, from](const std::stop_token& stop) {
            Decode(stop, samples, file, frames, lead, from);
            if (samples.failed) LogError("{} is missing or damaged; build the game again", file.string());
        });
    loaded = samples;
    if (!isMusic) kept = samples;
    return samples;
}

void AudioClip::Unload() {
    if (!file.empty()) kept = nullptr;
}

}   // namespace engine
