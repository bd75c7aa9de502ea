#pragma once

#include "synth/Signal.h"

namespace synth {

// How a place answers.
struct Space {
    float seconds = 3;         // until the last of it is gone
    float brightness = 0.5f;   // from 0, curtains, to 1, stone
    float size = 1;
};

// Adds what the place gives back of `sent`. When the music goes round, so does the answer.
void AddRoom(const Space& space, const Stereo& sent, bool isRound, Stereo& sum);

}   // namespace synth
