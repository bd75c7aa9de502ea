#include "synth/Room.h"

#include <bit>

namespace synth {

namespace {

constexpr size_t LINES = 8;
using Eight = float __attribute__((vector_size(32)));   // one of each line

// A few samples that follow each other. Echoes come back later than that, so each step is made for all of them at once.
struct Moment {
    size_t size;
    std::array<float, BLOCK> left, right;
};

// Smears a blow over a few hundredths of a second, as uneven walls do, and leaves its colour.
class Walls {
public:
    Walls(float size, bool isRight) {
        constexpr float TIMES[] = {0.0047f, 0.0079f, 0.0113f, 0.0167f};
        for (size_t i = 0; i < lines.size(); ++i)
            lines[i].assign(size_t(TIMES[i] * size * (isRight ? 1.07f : 1) * RATE), 0);
    }

    void Run(std::span<float> values) {
        constexpr float BACK = 0.6f;
        for (size_t i = 0; i < lines.size(); ++i) {
            for (size_t done = 0; done < values.size();) {
                size_t run = std::min(values.size() - done, lines[i].size() - at[i]);
                float *place = &lines[i][at[i]], *value = &values[done];
                for (size_t k = 0; k < run; ++k) {
                    float delayed = place[k];
                    place[k] = value[k] + BACK * delayed;
                    value[k] = delayed - BACK * place[k];
                }
                done += run;
                at[i] = (at[i] + run) % lines[i].size();
            }
        }
    }

private:
    std::array<std::vector<float>, 4> lines;
    std::array<size_t, 4> at{};
};

// Eight echoes that feed each other. Two of them drift a little, so that nothing rings.
class Echoes {
public:
    Echoes(const Space& space, float size, size_t frames)
        : left(size, false), right(size, true), frames(frames), bright(0.25f + 0.65f * space.brightness) {
        constexpr float TIMES[LINES] = {0.0311f, 0.0367f, 0.0409f, 0.0467f, 0.0531f, 0.0593f, 0.0677f, 0.0733f};
        for (size_t i = 0; i < LINES; ++i) {
            float time = TIMES[i] * size;
            lengths[i] = size_t(time * RATE);
            // The length is a power of 2, so that a mask leads from the end to the beginning.
            lines[i].assign(std::bit_ceil(lengths[i] + BLOCK), 0);
            keep[i] = std::pow(10.0f, -3 * time / space.seconds);
        }
    }

    // Replaces a moment of the sound by its echoes. `frame` is the moment's place in the music: the drift repeats with
    // the music.
    void Run(size_t frame, Moment& moment) {
        left.Run({moment.left.data(), moment.size});
        right.Run({moment.right.data(), moment.size});
        if (frame % BLOCK == 0) Drift(frame);
        std::array<Eight, BLOCK> values;
        for (size_t i = 0; i < LINES; ++i) {
            const std::vector<float>& line = lines[i];
            size_t mask = line.size() - 1;
            float drift = i < 2 ? 12 + 10 * drifts[i] : 0;
            auto whole = size_t(drift);
            float part = drift - float(whole);
            size_t place = at - lengths[i] + whole;
            for (size_t k = 0; k < moment.size; ++k, ++place) {
                float value = line[place & mask];
                values[k][i] = i < 2 ? value + part * (line[(place + 1) & mask] - value) : value;
            }
        }
        for (size_t k = 0; k < moment.size; ++k) {
            damped += bright * (values[k] - damped);
            Eight out = keep * damped;
            float evenSum = out[0] + out[2] + out[4] + out[6], oddSum = out[1] + out[3] + out[5] + out[7];
            float toLeft = moment.left[k], toRight = moment.right[k];
            // Each line gets the sound of all others, and its own turned upside down: nothing is lost and nothing
            // grows.
            values[k] = out - (evenSum + oddSum) * (2.0f / LINES) +
                        Eight{toLeft, toRight, toLeft, toRight, toLeft, toRight, toLeft, toRight};
            moment.left[k] = out[0] - out[2] + out[4] - out[6];
            moment.right[k] = out[1] - out[3] + out[5] - out[7];
        }
        for (size_t i = 0; i < LINES; ++i) {
            size_t mask = lines[i].size() - 1;
            for (size_t k = 0; k < moment.size; ++k) lines[i][(at + k) & mask] = values[k][i];
        }
        at += moment.size;
    }

private:
    void Drift(size_t frame) {
        double place = double(frame) / double(frames), seconds = double(frames) / RATE;
        for (size_t i = 0; i < drifts.size(); ++i) {
            double turns = place * std::round(seconds * (i == 0 ? 0.31 : 0.43));
            drifts[i] = Sine(float(turns - std::floor(turns)));
        }
    }

    std::array<std::vector<float>, LINES> lines;
    std::array<size_t, LINES> lengths;
    Eight keep, damped{};
    std::array<float, 2> drifts{};
    Walls left, right;
    size_t frames, at = 0;
    float bright;   // how much of what is high comes back
};

}   // namespace

void AddRoom(const Space& space, const Stereo& sent, bool isRound, Stereo& sum) {
    size_t size = sent.Size();
    Echoes echoes(space, std::max(space.size, 0.1f), size);
    auto run = [&](size_t first, bool isHeard) {
        Moment moment;
        for (size_t start = first; start < size; start += moment.size) {
            moment.size = std::min(BLOCK - start % BLOCK, size - start);
            std::copy_n(&sent.left[start], moment.size, moment.left.begin());
            std::copy_n(&sent.right[start], moment.size, moment.right.begin());
            echoes.Run(start, moment);
            for (size_t i = 0; isHeard && i < moment.size; ++i) {
                sum.left[start + i] += 0.4f * moment.left[i];
                sum.right[start + i] += 0.4f * moment.right[i];
            }
        }
    };
    // The echoes of the end are heard at the beginning, where music that goes round goes on.
    if (isRound) run(size - std::min(size, size_t(space.seconds * RATE)), false);
    run(0, true);
}

}   // namespace synth
