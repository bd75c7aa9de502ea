/*
 * Throws reproducible dice and makes smooth noise with their help. Seed fills the state that Next
 * advances, and Value and both Ranges are built on Next. The noise shuffles its table once with
 * dice of its own, so seeding `random()` anew doesn't change it.
 */
#include "engine/base/Random.h"

namespace engine {

void Random::Seed(uint64_t seed) {
    // SplitMix64 spreads near seeds far apart.
    for (uint64_t& part : state) {
        // The two parts can't both become 0, a state that xoroshiro would never leave: the mixing
        // is reversible, and they start from different seeds.
        seed += 0x9e3779b97f4a7c15;
        uint64_t mixed = seed;
        mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
        part = mixed ^ (mixed >> 31);
    }
}

// xoroshiro128+
uint64_t Random::Next() {
    auto turned = [](uint64_t value, int bits) { return (value << bits) | (value >> (64 - bits)); };
    uint64_t first = state[0], second = state[1], result = first + second;
    second ^= first;
    state[0] = turned(first, 24) ^ second ^ (second << 16);
    state[1] = turned(second, 37);
    return result;
}

// Keeps the upper 53 bits, as many as a double holds exactly, so the largest result is 1 - 2^-53
// and never rounds up to 1.
double Random::Value() { return static_cast<double>(Next() >> 11) * 0x1p-53; }

double Random::Range(double from, double to) { return from + (to - from) * Value(); }

int Random::Range(int from, int to) {
    if (to <= from) return from;
    // The width is taken as a double because `to - from` can overflow an int. Range(3, 7) with a
    // Value of 0.8 gives 3 + int(3.2) = 6.
    return static_cast<int>(from + static_cast<int64_t>(Value() * (static_cast<double>(to) - from)));
}

Random& random() {
    static Random random(static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

namespace {

struct Permutation {
    std::array<uint8_t, 512> values;
    Permutation() {
        for (size_t i = 0; i < 256; ++i) values[i] = static_cast<uint8_t>(i);
        Random dice(20);
        for (int i = 255; i > 0; --i) std::swap(values[i], values[dice.Range(0, i + 1)]);
        // The second copy lets a hash plus a cell number, at most 255 + 255 = 510, index without
        // wrapping.
        std::copy_n(values.begin(), 256, values.begin() + 256);
    }
};

float Slope(uint8_t hash, float x, float y) {
    // Bit 4 swaps the axes, bits 1 and 2 turn the signs: hash 5 gives -y + 0.5x.
    float u = hash & 4 ? y : x, v = hash & 4 ? x : y;
    return (hash & 1 ? -u : u) + (hash & 2 ? -0.5f * v : 0.5f * v);
}

// Leads from one cell of the noise to the next without a visible edge.
float Fade(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

const std::array<uint8_t, 512>& Permuted() {
    static const Permutation permutation;
    return permutation.values;
}

}   // namespace

float PerlinNoise(float x, float y) {
    const auto& p = Permuted();
    float left = std::floor(x), top = std::floor(y);
    // Only the low 8 bits remain, so the noise repeats every 256 cells; cell -1 becomes 255, and
    // its right neighbour wraps to 0.
    auto column = static_cast<uint8_t>(static_cast<int64_t>(left)),
         row = static_cast<uint8_t>(static_cast<int64_t>(top));
    x -= left;
    y -= top;
    float u = Fade(x);
    auto corner = [&](int dx, int dy) {
        return Slope(p[p[static_cast<uint8_t>(column + dx)] + static_cast<uint8_t>(row + dy)],
                     x - static_cast<float>(dx), y - static_cast<float>(dy));
    };
    float upper = std::lerp(corner(0, 0), corner(1, 0), u), lower = std::lerp(corner(0, 1), corner(1, 1), u);
    return std::clamp(0.5f + 0.5f * std::lerp(upper, lower, Fade(y)), 0.0f, 1.0f);
}

float PerlinNoise(float x, float y, float z) {
    const auto& p = Permuted();
    std::array<float, 3> at{x, y, z}, part;
    std::array<uint8_t, 3> cell;
    for (size_t i = 0; i < 3; ++i) {
        float whole = std::floor(at[i]);
        cell[i] = static_cast<uint8_t>(static_cast<int64_t>(whole));
        at[i] -= whole;
        part[i] = Fade(at[i]);
    }
    auto corner = [&](int dx, int dy, int dz) {
        uint8_t hash = p[p[p[static_cast<uint8_t>(cell[0] + dx)] + static_cast<uint8_t>(cell[1] + dy)] +
                         static_cast<uint8_t>(cell[2] + dz)];
        float a = at[0] - static_cast<float>(dx), b = at[1] - static_cast<float>(dy),
              c = at[2] - static_cast<float>(dz);
        // Slopes point to the middles of a cube's edges.
        float u = hash % 3 == 0 ? b : a, v = hash % 3 == 2 ? b : c;
        // The remainder picks the axes b and c, a and c, or a and b; bits 64 and 128 turn the
        // signs.
        return (hash & 64 ? -u : u) + (hash & 128 ? -v : v);
    };
    auto mix = [](float a, float b, float t) { return a + (b - a) * t; };   // faster than std::lerp
    auto row = [&](int dy, int dz) { return mix(corner(0, dy, dz), corner(1, dy, dz), part[0]); };
    float near = mix(row(0, 0), row(1, 0), part[1]), far = mix(row(0, 1), row(1, 1), part[1]);
    return std::clamp(0.5f + 0.5f * mix(near, far, part[2]), 0.0f, 1.0f);
}

}   // namespace engine
