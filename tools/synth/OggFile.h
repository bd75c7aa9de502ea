#pragma once

#include "synth/Signal.h"

namespace synth {

// The bytes of an Ogg Vorbis file; quality from -0.1 to 1. The same sound gives the same bytes.
std::string EncodeOgg(const Stereo& sound, float quality);
// How many samples a side such a file holds; 0 when it is damaged.
int64_t FramesOf(std::string_view oggFile);

}   // namespace synth
