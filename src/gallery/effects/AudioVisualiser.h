#pragma once

#include "engine/sound/AudioSource.h"

namespace game {

// Splits the music that plays into sixteen bands, from the lowest tones to the highest. Each band rises at once and
// falls slowly, and is 1 where it was loudest so far.
class AudioVizController final : public engine::Component {
public:
    static constexpr int ORDER = -1;   // the bands change before other components read them
    static constexpr size_t BANDS = 16;

    float Band(int index) const { return audioBandBuffer[size_t(index)]; }   // 0 until something was heard in the band

    void OnStart() override;
    void OnFrame() override;

    // Sets the bands from this spectrum.
    void Follow(std::span<const float, 512> spectrum);

private:
    engine::Ref<engine::AudioSource> audioSource;
    std::array<float, 512> samples{};
    std::array<float, BANDS> freqBand{}, bandBuffer{}, audioBandBuffer{}, freqBandMax{}, bufferDecrease{};
};

// Moves with one band, as soon as that band is louder than the threshold.
class BandReactor : public engine::Component {
public:
    engine::Ref<AudioVizController> audioController;
    int bandFrequency = 0;
    float threshold = 0;

    void OnStart() override;
    void OnFrame() override;

protected:
    virtual void React(float loudness) = 0;   // `loudness` is 0 below the threshold
};

// Lets its object grow and turn with the loudness of the band.
class AudioReactor : public BandReactor {
public:
    engine::Vector3 scaleBy{0, 0, 0};    // added to the object's own scale at full loudness
    engine::Vector3 rotateBy{0, 0, 0};   // in degrees a frame

    void OnStart() override;

protected:
    void React(float loudness) override;

private:
    engine::Vector3 startScale{1, 1, 1};
};

// An AudioReactor that also changes the colour of what its object draws. The material reads "originalColor",
// "objectiveColor", "glowColor", "colorIntensity" and "glowIntensity".
class ShObjectBehaviour final : public AudioReactor {
public:
    engine::Color colorStart = engine::WHITE, colorEnd = engine::WHITE, glowColor = engine::WHITE;
    bool color = true;
    float glowIntensity = 0;

    void OnStart() override;

protected:
    void React(float loudness) override;
};

// An AudioReactor that also changes the colour of its sprite, if it shall.
class UnshObjectBehaviour final : public AudioReactor {
public:
    bool changeColor = true;
    engine::Color colorStart = engine::WHITE, colorEnd = engine::WHITE;

protected:
    void React(float loudness) override;
};

// Keeps the flag "Check" set in the animator beside this component while the band is loud.
class CharacterAnimControl final : public BandReactor {
protected:
    void React(float loudness) override;
};

class ParticleBehaviour final : public BandReactor {
public:
    float particlesToEmit = 10;   // how many particles appear in a second; none while this component is disabled

    void OnDisable() override { React(0); }

protected:
    void React(float loudness) override;
};

}   // namespace game
