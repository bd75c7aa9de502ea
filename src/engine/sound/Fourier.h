#pragma once

#include <complex>

namespace engine {

// Turns samples into frequencies, in place: value k becomes the strength of the frequency with k waves. The number of
// values is a power of 2.
void FourierTransform(std::span<std::complex<float>> values);

}   // namespace engine
