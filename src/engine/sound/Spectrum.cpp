#include "engine/sound/Spectrum.h"

#include <complex>
#include <numbers>

namespace engine {

namespace {

constexpr size_t SIZE = 1024;
using Value = std::complex<float>;

struct Tables {
    std::array<float, SIZE> window;   // Blackman: neighbouring bins stay quiet
    std::array<Value, SIZE / 2> turns;
    std::array<uint16_t, SIZE> order;

    Tables() {
        for (size_t i = 0; i < SIZE; ++i) {
            float angle = 2 * std::numbers::pi_v<float> * float(i) / SIZE;
            window[i] = 0.42f - 0.5f * std::cos(angle) + 0.08f * std::cos(2 * angle);
            if (i < SIZE / 2) turns[i] = std::polar(1.0f, -angle);
            order[i] = uint16_t(order[i / 2] / 2 + (i % 2 ? SIZE / 2 : 0));
        }
    }
};

}   // namespace

void MeasureSpectrum(std::span<const float, 1024> samples, std::span<float, 512> bins) {
    static const Tables tables;
    std::array<Value, SIZE> values;
    for (size_t i = 0; i < SIZE; ++i) values[tables.order[i]] = samples[i] * tables.window[i];
    for (size_t half = 1; half < SIZE; half *= 2) {
        for (size_t start = 0; start < SIZE; start += 2 * half) {
            for (size_t i = 0; i < half; ++i) {
                Value even = values[start + i], odd = values[start + i + half] * tables.turns[i * (SIZE / 2 / half)];
                values[start + i] = even + odd;
                values[start + i + half] = even - odd;
            }
        }
    }
    for (size_t i = 0; i < bins.size(); ++i) bins[i] = 2 * std::abs(values[i]) / SIZE;
}

}   // namespace engine
