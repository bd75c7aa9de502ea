#pragma once

namespace engine {

// How much of each frequency is in 1024 samples; the bins go from 0 to half the rate.
void MeasureSpectrum(std::span<const float, 1024> samples, std::span<float, 512> bins);

}   // namespace engine
