#pragma once

namespace engine {

// Both windows keep neighbouring bins quiet. The second keeps them quieter, but makes peaks a little wider.
enum class SpectrumWindow { Blackman, BlackmanHarris };

// How much of each frequency is in the samples; the bins go from 0 to half the rate. There are twice as many samples as
// bins, and the number of bins is a power of 2.
void MeasureSpectrum(std::span<const float> samples, std::span<float> bins,
                     SpectrumWindow window = SpectrumWindow::Blackman);

}   // namespace engine
