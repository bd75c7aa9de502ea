#pragma once

namespace engine {

// The smooth way between two values that leaves the one and meets the other with the given slopes, as t goes from 0
// to 1.
template <class Value>
Value Hermite(const Value& from, const Value& slopeOut, const Value& to, const Value& slopeIn, float t) {
    float rest = 1 - t;
    return rest * rest * (1 + 2 * t) * from + t * t * (3 - 2 * t) * to + t * rest * (rest * slopeOut - t * slopeIn);
}

}   // namespace engine
