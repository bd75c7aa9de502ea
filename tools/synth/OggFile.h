#pragma once

#include "synth/Signal.h"

namespace synth {

// The format bends the first and the last moments of a file a little. What goes round has so many frames of itself
// before its beginning and after its end, so that there is no seam between them.
inline constexpr size_t OVERLAP = 4096;

// The bytes of an Ogg Vorbis file; quality from -0.1 to 1. The same sound gives the same bytes.
std::string EncodeOgg(const Stereo& sound, bool isRound, float quality);
// How many frames such a file holds, with all overlaps; 0 when it is damaged.
int64_t FramesOf(std::string_view oggFile);

}   // namespace synth
