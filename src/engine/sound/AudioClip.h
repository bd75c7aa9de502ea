#pragma once

#include <atomic>
#include <thread>

namespace engine {

// The samples of a clip, as the sound thread reads them. The count of frames goes on when the clip repeats. While a
// file is decoded, frames arrive from the front; where there is no room for the whole clip, new frames take the place
// of those that were heard.
struct Samples {
    static constexpr int64_t ALL = std::numeric_limits<int64_t>::max();

    explicit Samples(int64_t room) : room(room) {}

    const int16_t* At(int64_t frame) const { return &values[size_t(frame % room * 2)]; }   // left and right
    // How many frames from this one on lie in one piece.
    int64_t InARow(int64_t frame) const { return room - frame % room; }

    const int64_t room;               // how many frames fit into `values`
    std::vector<int16_t> values;      // other threads than the decoder read them up to `ready`
    std::atomic<int64_t> ready = 0;   // the first frame that isn't decoded yet; ALL once there is none
    std::atomic<int64_t> heard = 0;
    std::atomic<bool> failed = false;
    std::jthread decoder;   // the last member, so that the thread ends before the samples go
};

// A recording of which the length is known at once; its samples are read when it is first played, or asked for.
class AudioClip {
public:
    static constexpr int RATE = 48000;   // frames a second, of every clip
    enum class LoadState { Unloaded, Loading, Loaded, Failed };

    // The file of a clip that repeats without a gap begins with `lead` frames from the clip's end.
    AudioClip(std::string name, std::filesystem::path file, int64_t frames, int64_t lead = 0);
    AudioClip(std::string name, std::vector<int16_t> values);   // a clip without a file

    const std::string& Name() const { return name; }
    int64_t Frames() const { return frames; }
    double Length() const { return double(frames) / RATE; }   // in seconds

    // Long clips are music: each voice has samples of its own, a few seconds at a time. The samples of short clips stay
    // until they are unloaded.
    bool IsLong() const { return Length() > 20; }

    // Samples are read only when there is somebody to hear them; without a listener, every clip counts as loaded.
    LoadState State() const;
    std::shared_ptr<Samples> Load(int64_t from = 0);   // `from` is the frame with which a voice begins
    void Unload();

private:
    std::string name;
    std::filesystem::path file;   // empty for a clip without a file, whose samples stay
    int64_t frames, lead = 0;
    std::shared_ptr<Samples> kept;
    std::weak_ptr<Samples> loaded;
};

}   // namespace engine
