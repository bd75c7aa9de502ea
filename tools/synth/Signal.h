#pragma once

#include "engine/sound/AudioClip.h"

// The synthesiser that renders what content/sounds describes: timbres, scores and rooms become samples.
namespace synth {

inline constexpr int RATE = engine::AudioClip::RATE;
inline constexpr size_t BLOCK = 64;   // samples between two looks at slowly moving values

// Left and right.
struct Stereo {
    std::vector<float> left, right;

    Stereo() = default;
    explicit Stereo(size_t frames) : left(frames), right(frames) {}
    size_t Size() const { return left.size(); }
    void Resize(size_t frames) {
        left.resize(frames);
        right.resize(frames);
    }
    void Clear() {
        std::ranges::fill(left, 0.0f);
        std::ranges::fill(right, 0.0f);
    }
    void Add(const Stereo& other, float gain) {
        for (size_t i = 0; i < left.size(); ++i) left[i] += gain * other.left[i];
        for (size_t i = 0; i < right.size(); ++i) right[i] += gain * other.right[i];
    }
    void Scale(float gain) {
        for (float& value : left) value *= gain;
        for (float& value : right) value *= gain;
    }
};

// The sine of a whole turn, for any phase from 0 to 1. Only sums and products, so that every machine gets the same.
inline float Sine(float phase) {
    float x = phase < 0.75f ? phase - 0.25f : phase - 1.25f;
    float y = 0.25f - std::abs(x);   // from -0.25 to 0.25, where the sine rises
    float square = y * y;
    return y *
           (6.2831853f + square * (-41.341702f + square * (81.605249f + square * (-76.705859f + square * 42.058694f))));
}

inline float Cosine(float phase) { return Sine(phase < 0.75f ? phase + 0.25f : phase - 0.75f); }

inline float Semitones(float interval) { return std::exp2(interval / 12); }
inline float Frequency(float pitch) { return 440 * Semitones(pitch - 69); }   // 69 is the A above middle C
inline float Decibels(float decibels) { return std::pow(10.0f, decibels / 20); }

// Small and quick dice for noise.
class Noise {
public:
    explicit Noise(uint64_t seed) : state(uint32_t(seed * 2654435761u) | 1) {}
    float Next() {   // from -1 to 1
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(int32_t(state)) * (1.0f / 2147483648.0f);
    }
    float Unit() { return 0.5f + 0.5f * Next(); }

private:
    uint32_t state;
};

using Two = float __attribute__((vector_size(8)));   // left and right at once

// A filter of two poles that stays calm while its cutoff moves.
template <class Value>
struct Filter {
    // Each sample waits for the one before it, so all factors that can be known beforehand are worked out here: how
    // much of the band, the low side and the input goes into the next band and the next low side.
    struct Tuning {
        float damping, bandToBand, inToBand, lowToLow, bandToLow, inToLow;

        // The damping is 1.4 for none and less for a peak at the cutoff.
        explicit Tuning(float cutoff, float damping = 1.4f) : damping(damping) {
            float g = std::tan(std::min(cutoff / float(RATE), 0.45f) * 3.14159265f);
            inToBand = 2 * g / (1 + g * (g + damping));
            bandToBand = 1 - inToBand * (g + damping);
            inToLow = g * inToBand;
            lowToLow = 1 - inToLow;
            bandToLow = g * (1 + bandToBand);
        }
    };
    struct Bands {
        Value low, band, high;
    };

    Value low{}, band{};

    Bands Run(Value input, const Tuning& tuning) {
        Value newBand = tuning.bandToBand * band + tuning.inToBand * (input - low);
        Value newLow = tuning.lowToLow * low + (tuning.bandToLow * band + tuning.inToLow * input);
        Value middle = 0.5f * (band + newBand), below = 0.5f * (low + newLow);
        band = newBand;
        low = newLow;
        return {below, middle, input - tuning.damping * middle - below};
    }
};

}   // namespace synth
