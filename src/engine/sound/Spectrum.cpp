#include "engine/sound/Spectrum.h"

#include <numbers>

#include "engine/sound/Fourier.h"

namespace engine {

void MeasureSpectrum(std::span<const float, 1024> samples, std::span<float, 512> bins) {
    // A Blackman window keeps neighbouring bins quiet.
    static const std::array<float, 1024> window = [] {
        std::array<float, 1024> window;
        for (size_t i = 0; i < window.size(); ++i) {
            float angle = 2 * std::numbers::pi_v<float> * float(i) / float(window.size());
            window[i] = 0.42f - 0.5f * std::cos(angle) + 0.08f * std::cos(2 * angle);
        }
        return window;
    }();
    std::array<std::complex<float>, 1024> values;
    for (size_t i = 0; i < values.size(); ++i) values[i] = samples[i] * window[i];
    FourierTransform(values);
    for (size_t i = 0; i < bins.size(); ++i) bins[i] = 2 * std::abs(values[i]) / float(values.size());
}

}   // namespace engine
