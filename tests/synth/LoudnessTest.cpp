/*
 * Measures sine tones of a known level and expects their loudness to be the same number, within
 * 0.1.
 */
#include "synth/Loudness.h"

#include <gtest/gtest.h>

#include <numbers>

using namespace synth;

namespace {

Stereo Tone(float frequency, float decibels, size_t frames) {
    Stereo tone(frames);
    for (size_t i = 0; i < frames; ++i)
        tone.left[i] = tone.right[i] =
            Decibels(decibels) * float(std::sin(2 * std::numbers::pi * frequency * double(i) / RATE));
    return tone;
}

}   // namespace

// The reference tones of the standard.
TEST(Loudness, IsWhatBroadcastersMeasure) {
    EXPECT_NEAR(Loudness(Tone(1000, -23, 20 * RATE)), -23, 0.1);
    EXPECT_NEAR(Loudness(Tone(1000, -33, 20 * RATE)), -33, 0.1);
    Stereo withSilence = Tone(1000, -23, 20 * RATE);
    // Now two thirds are silent. A plain average over the 60 seconds would fall by about 4.8 dB,
    // to -27.8.
    withSilence.Resize(60 * RATE);
    EXPECT_NEAR(Loudness(withSilence), -23, 0.1) << "silence doesn't count";
}
