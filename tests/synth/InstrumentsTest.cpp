#include <gtest/gtest.h>

#include <complex>

#include "engine/sound/Fourier.h"
#include "engine/system/Resources.h"
#include "synth/Instrument.h"

using namespace synth;

namespace {

// How far the strongest tone near a pitch is from it, in semitones. Looks at a second of sound after the attack.
float Detune(const Stereo& sound, float pitch) {
    constexpr size_t SIZE = 1 << 16;
    std::vector<std::complex<float>> values(SIZE);
    for (size_t i = 0; i < SIZE; ++i)
        values[i] = sound.left[i + RATE / 4] * (0.5f - 0.5f * std::cos(6.2831853f * float(i) / SIZE));
    engine::FourierTransform(values);
    float weight = 0, sum = 0;
    for (float away = -0.7f; away <= 0.7f; away += 0.01f) {
        auto bin = size_t(std::lround(Frequency(pitch + away) * SIZE / RATE));
        float power = std::norm(values[bin]);
        weight += power;
        sum += power * away;
    }
    return sum / weight;
}

}   // namespace

TEST(Instruments, AreInTune) {
    for (const engine::DataNode& row : *engine::resources().Data("sounds/instruments")) {
        const std::string& timbre = row.Children().front().Key();
        if (timbre == "noise" || row.Find("bend") || row.Word(1) == "wood") continue;   // no steady tone
        std::unique_ptr<Instrument> instrument = Instrument::Read(row);
        for (float pitch : {57.0f, 69.0f}) {
            Stereo sound(3 * RATE);
            instrument->Play({.length = 2.5, .pitch = pitch}, false, sound);
            EXPECT_NEAR(Detune(sound, pitch), 0, 0.15f) << row.Word(1) << " at " << pitch;
        }
    }
}

// What is struck rings as a whole: no tone of it is left far behind, or goes on alone. The knock may be short.
TEST(Instruments, FadeWithAllTheirTones) {
    constexpr double LONGER = 8, KNOCK = 0.2;
    for (const engine::DataNode& row : *engine::resources().Data("sounds/instruments")) {
        double before = 0;
        for (const engine::DataNode& tone : row.Children()) {
            if (tone.Key() != "partial" || !tone.Has(3)) continue;
            double seconds = tone.Number(3);
            EXPECT_TRUE(before == 0 || (seconds <= before && (seconds < KNOCK || before < seconds * LONGER)))
                << row.Word(1) << " has a tone of " << seconds << " s above one of " << before << " s";
            before = seconds;
        }
    }
}
