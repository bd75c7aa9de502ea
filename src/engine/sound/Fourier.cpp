#include "engine/sound/Fourier.h"

#include <numbers>

namespace engine {

using Value = std::complex<float>;

// The turns of a stage with `half` pairs begin at that index; they are the same for every size.
static const std::vector<Value>& Turns(size_t size) {
    thread_local std::vector<Value> turns(1);
    for (size_t half = turns.size(); half < size; half *= 2) {
        for (size_t i = 0; i < half; ++i) {
            double angle = -std::numbers::pi * double(i) / double(half);
            turns.emplace_back(float(std::cos(angle)), float(std::sin(angle)));
        }
    }
    return turns;
}

void FourierTransform(std::span<Value> values) {
    size_t size = values.size();
    for (size_t i = 1, mirrored = 0; i < size; ++i) {
        size_t bit = size / 2;
        for (; mirrored & bit; bit /= 2) mirrored ^= bit;
        mirrored ^= bit;
        if (i < mirrored) std::swap(values[i], values[mirrored]);
    }
    const std::vector<Value>& turns = Turns(size);
    for (size_t half = 1; half < size; half *= 2) {
        for (size_t start = 0; start < size; start += 2 * half) {
            for (size_t i = 0; i < half; ++i) {
                Value even = values[start + i], odd = values[start + i + half], turn = turns[half + i];
                // The product is written out, because the operator would also check for infinities.
                odd = Value(odd.real() * turn.real() - odd.imag() * turn.imag(),
                            odd.real() * turn.imag() + odd.imag() * turn.real());
                values[start + i] = even + odd;
                values[start + i + half] = even - odd;
            }
        }
    }
}

}   // namespace engine
