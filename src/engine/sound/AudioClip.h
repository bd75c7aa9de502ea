#pragma once

#include <atomic>
#include <thread>

namespace engine {

// What a clip sounds like, as the sound thread reads it. While a file is decoded, the samples arrive from the front.
struct Samples {
    std::vector<int16_t> values;      // left and right in turn; touched by others only up to where it is ready
    std::atomic<int64_t> ready = 0;   // how many frames are there, of two values each
    std::atomic<bool> failed = false;
    std::jthread decoder;   // ends before the samples go
};

// A recording of which the length is known at once; its samples are read when it is first played, or asked for.
class AudioClip {
public:
    static constexpr int RATE = 48000;   // frames a second, of every clip
    enum class LoadState { Unloaded, Loading, Loaded, Failed };

    // What goes round without a seam has `lead` frames of its end before its beginning.
    AudioClip(std::string name, std::filesystem::path file, int64_t frames, int64_t lead = 0);
    AudioClip(std::string name, std::vector<int16_t> values);   // one that needs no file

    const std::string& Name() const { return name; }
    int64_t Frames() const { return frames; }
    double Length() const { return double(frames) / RATE; }   // in seconds

    // Long clips are music: their samples go with the last voice that plays them. Short ones stay until they are
    // unloaded.
    bool IsLong() const { return Length() > 20; }

    // Samples are read only when there is somebody to hear them; without, every clip counts as loaded.
    LoadState State() const;
    std::shared_ptr<Samples> Load();
    void Unload();

private:
    std::string name;
    std::filesystem::path file;   // none: the samples are given, and stay
    int64_t frames, lead = 0;
    std::shared_ptr<Samples> kept;
    std::weak_ptr<Samples> loaded;
};

}   // namespace engine
