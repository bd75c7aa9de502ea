#include "synth/Room.h"

#include <bit>

namespace synth {

namespace {

constexpr size_t LINES = 8;

// Smears a blow over a few hundredths of a second, as uneven walls do, and leaves its colour.
class Walls {
public:
    Walls(float size, bool isRight) {
        constexpr float TIMES[] = {0.0047f, 0.0079f, 0.0113f, 0.0167f};
        for (size_t i = 0; i < lines.size(); ++i)
            lines[i].assign(size_t(TIMES[i] * size * (isRight ? 1.07f : 1) * RATE), 0);
    }

    float Run(float value) {
        constexpr float BACK = 0.6f;
        for (size_t i = 0; i < lines.size(); ++i) {
            float& place = lines[i][at[i]];
            float delayed = place;
            place = value + BACK * delayed;
            value = delayed - BACK * place;
            at[i] = at[i] + 1 == lines[i].size() ? 0 : at[i] + 1;
        }
        return value;
    }

private:
    std::array<std::vector<float>, 4> lines;
    std::array<size_t, 4> at{};
};

// Eight echoes that feed each other. Two of them drift a little, so that nothing rings.
class Echoes {
public:
    Echoes(const Space& space, size_t frames) : left(space.size, false), right(space.size, true), frames(frames) {
        constexpr float TIMES[LINES] = {0.0311f, 0.0367f, 0.0409f, 0.0467f, 0.0531f, 0.0593f, 0.0677f, 0.0733f};
        for (size_t i = 0; i < LINES; ++i) {
            float time = TIMES[i] * space.size;
            lengths[i] = size_t(time * RATE);
            lines[i].assign(std::bit_ceil(lengths[i] + 64), 0);   // so that a mask leads round
            keep[i] = std::pow(10.0f, -3 * time / space.seconds);
        }
        dull = 0.75f - 0.65f * space.brightness;
    }

    // `frame` is the place in the music: the drift goes round with it.
    std::pair<float, float> Run(size_t frame, float toLeft, float toRight) {
        toLeft = left.Run(toLeft);
        toRight = right.Run(toRight);
        if (frame % BLOCK == 0) {
            double place = double(frame) / double(frames), seconds = double(frames) / RATE;
            for (size_t i = 0; i < drifts.size(); ++i) {
                double turns = place * std::round(seconds * (i == 0 ? 0.31 : 0.43));
                drifts[i] = Sine(float(turns - std::floor(turns)));
            }
        }
        std::array<float, LINES> out;
        float sum = 0;
        for (size_t i = 0; i < LINES; ++i) {
            std::vector<float>& line = lines[i];
            size_t mask = line.size() - 1;
            float drift = i < 2 ? 12 + 10 * drifts[i] : 0;
            auto whole = size_t(drift);
            float part = drift - float(whole);
            size_t place = at - lengths[i] + whole;
            float value = line[place & mask] + part * (line[(place + 1) & mask] - line[place & mask]);
            damped[i] += (1 - dull) * (value - damped[i]);
            out[i] = keep[i] * damped[i];
            sum += out[i];
        }
        // Each line gets all others, and itself the other way round: nothing is lost and nothing grows.
        for (size_t i = 0; i < LINES; ++i)
            lines[i][at & (lines[i].size() - 1)] = out[i] - sum * (2.0f / LINES) + (i % 2 == 0 ? toLeft : toRight);
        ++at;
        return {out[0] - out[2] + out[4] - out[6], out[1] - out[3] + out[5] - out[7]};
    }

private:
    std::array<std::vector<float>, LINES> lines;
    std::array<size_t, LINES> lengths;
    std::array<float, LINES> keep, damped{};
    std::array<float, 2> drifts{};
    Walls left, right;
    float dull;
    size_t frames, at = 0;
};

}   // namespace

void AddRoom(const Space& space, const Stereo& sent, bool isRound, Stereo& sum) {
    Echoes echoes(space, sent.Size());
    size_t size = sent.Size();
    // What is still in the air when the music begins again is heard there.
    if (isRound) {
        auto tail = std::min(size, size_t(space.seconds * RATE));
        for (size_t i = size - tail; i < size; ++i) echoes.Run(i, sent.left[i], sent.right[i]);
    }
    for (size_t i = 0; i < size; ++i) {
        auto [left, right] = echoes.Run(i, sent.left[i], sent.right[i]);
        sum.left[i] += 0.4f * left;
        sum.right[i] += 0.4f * right;
    }
}

}   // namespace synth
