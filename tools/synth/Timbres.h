#pragma once

#include "synth/Instrument.h"

namespace synth {

// The overtones of one vibration, by lines that several timbres share:
//
//     harmonics 24 1.5       # how many, and how quickly they fall
//     even 0.5               # how much there is of every second one: less sounds hollow
//     formant 700 3 0.3      # Hz, gain, width in octaves: what a throat or a body adds
class Overtones {
public:
    bool Read(const engine::DataNode& line);
    int Count(float frequency) const { return std::min(count, int(0.4f * RATE / frequency)); }
    float Level(int number, float frequency) const;

private:
    struct Formant {
        float frequency, gain, width;
    };
    int count = 16;
    float fall = 1, even = 1;
    std::vector<Formant> formants;
};

// The timbre that a line begins; none when it begins no timbre.
//
//     pad 25                 # many voices at once, 25 cents apart: strings, choirs, clouds
//     wave 3 8               # 3 voices that drift within 8 cents: winds, leads, basses
//     struck                 # what rings after a blow: bells, wood, glass, a soft piano
//     pluck 4 0.5            # a string, seconds that it rings, brightness
//     noise                  # air and water
//     throat 1               # somebody who speaks: see Voice.h
std::unique_ptr<Instrument> MakeTimbre(const engine::DataNode& line);

}   // namespace synth
