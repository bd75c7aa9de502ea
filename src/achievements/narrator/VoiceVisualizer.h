#pragma once

#include "presentation/audio/SfxHandle.h"

namespace engine {
class AudioSource;
}

namespace game {

// Bars that rise and fall with a voice, from its low tones on the left to its high ones on the right.
class VoiceVisualizer final : public engine::Component {
public:
    static VoiceVisualizer& FindOrCreate(engine::SceneObject& root, float height);

    int barCount = 24;
    float barSpacing = 3;
    float idleHeight = 0.06f;   // the height of a silent bar, in parts of the whole
    bool mirrored = true;       // bars grow from the middle
    engine::Color barColor{0.996f, 0.58f, 0, 1};
    float minFrequency = 85, maxFrequency = 4000;
    int fftSize = 1024;
    float attack = 30, release = 7;   // how fast bars rise and fall, per second
    float peakRelease = 0.35f;        // what is left of the loudest level after a second
    float noiseFloor = 0.0005f;

    void Bind(engine::AudioSource& source) { directSource = source, handle = {}; }
    void Bind(SfxHandle sound) { handle = std::move(sound), directSource = nullptr; }

    size_t SpectrumSize() const;   // the power of two from 64 to 8192 that is nearest to `fftSize`
    // Moves the bars towards a spectrum of that size; an empty one is silence.
    void Follow(std::span<const float> heard, float seconds);

    void OnFrame() override;

private:
    void BuildBars();
    float LevelOf(size_t bar, std::span<const float> heard) const;

    engine::Ref<engine::AudioSource> directSource;
    SfxHandle handle;
    std::vector<engine::Ref<engine::SceneObject>> bars;
    std::vector<float> spectrum, levels;
    engine::Vector2 builtSize{0, 0};
    float peak = 0;
};

}   // namespace game
