#include "engine/sound/Spectrum.h"

#include <numbers>

#include "engine/sound/Fourier.h"

namespace engine {

namespace {

const std::vector<float>& Weights(SpectrumWindow window, size_t size) {
    static std::map<std::pair<SpectrumWindow, size_t>, std::vector<float>> known;
    std::vector<float>& weights = known[{window, size}];
    auto [a0, a1, a2, a3] = window == SpectrumWindow::Blackman ? std::array{0.42f, 0.5f, 0.08f, 0.f}
                                                               : std::array{0.35875f, 0.48829f, 0.14128f, 0.01168f};
    for (size_t i = weights.size(); i < size; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * float(i) / float(size);
        weights.push_back(a0 - a1 * std::cos(angle) + a2 * std::cos(2 * angle) - a3 * std::cos(3 * angle));
    }
    return weights;
}

}   // namespace

void MeasureSpectrum(std::span<const float> samples, std::span<float> bins, SpectrumWindow window) {
    const std::vector<float>& weights = Weights(window, samples.size());
    static std::vector<std::complex<float>> values;   // static, to keep its memory from frame to frame
    values.resize(samples.size());
    for (size_t i = 0; i < values.size(); ++i) values[i] = samples[i] * weights[i];
    FourierTransform(values);
    for (size_t i = 0; i < bins.size(); ++i) bins[i] = 2 * std::abs(values[i]) / float(values.size());
}

}   // namespace engine
