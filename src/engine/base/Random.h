#pragma once

namespace engine {

// The game's dice. The same seed gives the same throws on every machine.
class Random {
public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint64_t Next();
    double Value();                         // 0 <= value < 1
    double Range(double from, double to);   // from <= value < to
    int Range(int from, int to);            // from <= value < to; `from` when the range is empty
    bool Chance(double probability) { return Value() < probability; }

    template <class Container>
    auto& Pick(Container& container) {
        return container[static_cast<size_t>(Range(0, static_cast<int>(std::size(container))))];
    }
    template <class Container>
    void Shuffle(Container& container) {
        for (int i = static_cast<int>(std::size(container)) - 1; i > 0; --i)
            std::swap(container[i], container[Range(0, i + 1)]);
    }

private:
    uint64_t state[2];
};

// The program's own dice, seeded from the clock at the start; tests seed them anew.
Random& random();

// Smooth noise between 0 and 1 that rises and falls about once in each step of 1.
float PerlinNoise(float x, float y = 0);
float PerlinNoise(float x, float y, float z);

}   // namespace engine
