#pragma once

#include "synth/Instrument.h"

namespace synth {

// The notes in which somebody murmurs a text: one for each syllable, about as fast as one reads, sinking through each
// sentence and rising for a question. Tags and placeholders are silent. `pace` 2 is twice as fast.
std::vector<Note> Murmur(std::string_view text, float pitch, float pace = 1);

// A timbre that gives each note a vowel. Any instrument can murmur; this one sounds as if it spoke.
//
//     throat 1.1      # how large: 1 is a grown-up's, less is a child's
//     breath 0.05     # air that goes with the tone
//     metal 70 0.4    # a machine's buzz: times a second, depth
std::unique_ptr<Instrument> MakeThroat(const engine::DataNode& line);

}   // namespace synth
