#pragma once

#include "synth/Signal.h"

namespace synth {

// How a place answers.
struct Space {
    float seconds = 3;         // seconds until the last echo is gone
    float brightness = 0.5f;   // from 0, a room full of curtains, to 1, bare stone
    float size = 1;
};

// Adds the echoes of `sent` in a room. If the music goes round, the echoes of its end are heard at its beginning.
void AddRoom(const Space& space, const Stereo& sent, bool isRound, Stereo& sum);

}   // namespace synth
