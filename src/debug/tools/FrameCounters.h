#pragma once

#include <numeric>

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
}

// Both counters measure real time, and write into texts that they keep: a frame costs them no memory.
namespace game {

// The times of the last frames, in seconds.
template <size_t SIZE>
class FrameSamples {
public:
    void Add(double seconds) { samples[count++ % SIZE] = seconds; }
    double Average() const {
        return std::accumulate(samples.begin(), samples.end(), 0.0) / double(std::min(count, SIZE));
    }
    double Worst() const { return std::ranges::max(samples); }

private:
    std::array<double, SIZE> samples{};
    size_t count = 0;
};

// The average frame time and rate of two seconds, on three lines.
class FPSCounter final : public engine::Component {
public:
    engine::Ref<engine::Label> FPSCounterText;
    int updateEveryNFrames = 15;

    void CountFrame(double seconds);

    void OnStart() override;
    void OnFrame() override;

private:
    FrameSamples<120> samples;
    int frameCounter = 0;
    std::string text;
};

// One line with the rate or the time of the last second's frames, in the colour of how good that is.
class FpsToText final : public engine::Component {
public:
    enum class AdvancedModes { None, WorstSample };

    engine::Ref<engine::Label> TargetText;
    int UpdateTextEvery = 1;   // frames
    bool UseColors = true;
    engine::Color Good{0, 1, 0, 1}, Okay{1, 235 / 255.f, 4 / 255.f, 1}, Bad{1, 0, 0, 1};
    int OkayBelow = 60, BadBelow = 30;   // frames a second

    void SetUseFrameTimeMode(bool isOn) { useFrameTimeMode = isOn; }
    void SetAdvancedMode(AdvancedModes mode, bool advancedOnly);
    // The function gets the line, and adds to its end.
    void SetExtraDebugInfo(std::function<void(std::string& line)> append) { extraDebugInfo = std::move(append); }

    // Tenths of a millisecond, from 0 to 9999; a half is rounded to the even number.
    static int GetMSIndex(double milliseconds);

    void CountFrame(double seconds);

    void OnStart() override;   // a file "useframetime.file" in the data folder asks for times
    void OnFrame() override;

private:
    FrameSamples<60> samples;
    bool useFrameTimeMode = false, onlyAdvancedMode = false;
    AdvancedModes whichAdvancedMode = AdvancedModes::None;
    std::function<void(std::string&)> extraDebugInfo;
    int textUpdateIndex = 0;
    double fps = 0;
    std::string line;
};

// Makes the counter beside it show frame times, the worst of them, and what the tree does: how many tiles are in sight,
// how many had a turn in the last frame, and how many looked at their item in the last fixed step.
class PerformanceOverlay final : public engine::Component {
public:
    static constexpr int ORDER = 1;   // runs after the tiles

    // Adds both counters on a canvas of their own.
    static engine::SceneObject& AddTo(engine::SceneObject& parent);

    void OnStart() override;
    void OnFrame() override;
    void OnFixedStep() override;

private:
    int frameWork = 0, fixedWork = 0;
};

}   // namespace game
