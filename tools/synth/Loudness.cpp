/*
 * Measures loudness as an ear hears it, and the highest sample. The sound is filtered and reduced
 * to the power of stretches of 10 ms, which Blocks averages over longer windows. The public
 * functions differ in their windows and in what they do with them. All averaging is done on
 * powers; decibels come last, since their mean would be something else.
 */
#include "synth/Loudness.h"

#include <numeric>

namespace synth {

namespace {

constexpr float SILENCE = -100;

using Sides = double __attribute__((vector_size(16)));   // left and right at once

// Keeps two values from sample to sample, so the samples must come in order, and each sound needs
// fresh filters.
struct Biquad {
    double b0, b1, b2, a1, a2;
    Sides first{}, second{};

    Sides Run(Sides x) {
        Sides y = b0 * x + first;
        first = (b1 * x + second) - a1 * y;
        second = b2 * x - a2 * y;
        return y;
    }
};

// The power of each stretch of 10 ms, weighted as the ear does; for 48000 samples a second.
std::vector<double> Powers(const Stereo& sound) {
    constexpr size_t STRETCH = RATE / 100;
    // One more than the full stretches, for the rest. It may be empty, but it makes sure there is
    // at least one stretch even without sound.
    std::vector<double> powers(sound.Size() / STRETCH + 1);
    Biquad head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
    Biquad low{1, -2, 1, -1.99004745483398, 0.99007225036621};
    for (size_t stretch = 0; stretch < powers.size(); ++stretch) {
        Sides sum{};
        for (size_t i = stretch * STRETCH, end = std::min(i + STRETCH, sound.Size()); i < end; ++i) {
            Sides value = low.Run(head.Run(Sides{sound.left[i], sound.right[i]}));
            sum += value * value;
        }
        powers[stretch] = (sum[0] + sum[1]) / STRETCH;
    }
    return powers;
}

// The limit keeps zero away from the logarithm. At 1e-10 the formula gives -100.7, close to
// SILENCE.
float ToLoudness(double power) { return power > 1e-10 ? float(-0.691 + 10 * std::log10(power)) : SILENCE; }

std::vector<double> Blocks(const std::vector<double>& powers, size_t length, size_t step) {
    std::vector<double> blocks;
    // The first block is made even if the sound is shorter. It is still divided by the full
    // length, so what is missing counts as silence.
    for (size_t start = 0; start == 0 || start + length <= powers.size(); start += step) {
        auto first = powers.begin() + std::ptrdiff_t(start);
        auto last = powers.begin() + std::ptrdiff_t(std::min(start + length, powers.size()));
        blocks.push_back(std::accumulate(first, last, 0.0) / double(length));
    }
    return blocks;
}

}   // namespace

float Loudness(const Stereo& sound) {
    std::vector<double> blocks = Blocks(Powers(sound), 40, 10);
    auto mean = [&](float gate) {
        double sum = 0;
        int count = 0;
        for (double block : blocks) {
            if (ToLoudness(block) <= gate) continue;
            sum += block;
            ++count;
        }
        return count ? ToLoudness(sum / count) : SILENCE;
    };
    // The inner mean leaves out blocks up to -70, the outer one those 10 below that result: after
    // -20, the gate is -30. For pure silence the inner mean is -100, the gate -110, and the answer
    // -100 again.
    return mean(mean(-70) - 10);
}

float LoudestMoment(const Stereo& sound, float seconds) {
    // At least one stretch, as Blocks divides by the length.
    std::vector<double> blocks = Blocks(Powers(sound), std::max<size_t>(1, size_t(seconds * 100)), 1);
    return ToLoudness(*std::ranges::max_element(blocks));
}

std::vector<float> LoudnessAround(const Stereo& sound, int seconds) {
    std::vector<double> tenths = Blocks(Powers(sound), 10, 10);
    std::vector<float> course;
    for (size_t count = tenths.size(), reach = std::min(count, size_t(seconds) * 10), i = 0; i < count; ++i) {
        double sum = 0;
        // Adding count first keeps the unsigned index from going below 0. For 3 s, reach is 30,
        // and the window of the first tenth begins 15 tenths before the end. A sound shorter than
        // the window is averaged whole.
        for (size_t k = 0; k < reach; ++k) sum += tenths[(i + count - reach / 2 + k) % count];
        course.push_back(ToLoudness(sum / double(reach)));
    }
    return course;
}

float Peak(const Stereo& sound) {
    float peak = 0;
    for (const std::vector<float>* side : {&sound.left, &sound.right}) {
        for (float value : *side) peak = std::max(peak, std::abs(value));
    }
    return peak;
}

}   // namespace synth
