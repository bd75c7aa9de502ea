#pragma once

#include <complex>

namespace engine {

// Turns samples into frequencies, in place: value k becomes how much there is of k waves. The number of values is a
// power of 2.
void FourierTransform(std::span<std::complex<float>> values);

}   // namespace engine
