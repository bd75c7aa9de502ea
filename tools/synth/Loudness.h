#pragma once

#include "synth/Signal.h"

namespace synth {

// How loud it is to an ear, in LUFS, as broadcasters measure it (ITU-R BS.1770): silence doesn't count.
float Loudness(const Stereo& sound);
// How loud the loudest stretch of so many seconds is.
float LoudestMoment(const Stereo& sound, float seconds);
// How loud it is at each tenth of a second, of so many seconds around it. It goes round.
std::vector<float> LoudnessAround(const Stereo& sound, int seconds);
// The highest sample, from 0 to 1.
float Peak(const Stereo& sound);

}   // namespace synth
