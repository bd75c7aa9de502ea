#pragma once

#include "synth/Harmony.h"
#include "synth/Instrument.h"
#include "synth/Room.h"

namespace synth {

// The notes that one instrument plays.
struct Line {
    std::string name, instrument;
    std::optional<float> level;   // in dB beside the others; without one, the notes are as loud as they are
    std::vector<Note> notes;
};

// One recording, as it is to be played.
struct Piece {
    double length = 0;      // in seconds
    bool isRound = false;   // its end leads into its beginning
    Space space;
    std::vector<Line> lines;
    std::vector<HeldNote> held;
    std::vector<std::string> doubts;   // what may not sound as it was meant: for whoever writes scores
};

// A piece of music, written down in bars:
//
//     music bgm02
//         tempo 58
//         key F lydian
//         transpose 1                      # sounds a semitone higher than written
//         space 4 0.4                      # seconds, brightness, size
//         part strings warm low E3 high A4 level -6    # a name, an instrument, its range
//         part voice flute
//         section A
//             chords "Fmaj9 | G/F | Am7 - Em7 - | Fmaj9"
//             strings chords
//             voice melody "5 - - 3 | 4 - 2 - | 3 - - - | . . . ."
//         section B like A                 # all of A, but
//             loud 0.8 1                   # the strength goes from 0.8 to 1
//             voice rests
//         form A B A
//     music bgm03 like bgm02               # all of bgm02, but
//         everywhere                       # in each of its sections,
//             strings rests
//
// The words of a bar share it evenly; "-" holds what was there, "." is a rest. A part can play
//
//     chords            all notes of the chord, each voice moving as little as it can, common notes held
//     bass              the lowest note of the chord, held
//     lasts             the lowest note of its range, all the time
//     line "1 - 5 8"    steps above the lowest note of the chord
//     pattern "1 3 2"   notes of the chord, counted from below
//     melody "5 - 3"    steps of the key; "#4" and "b7", "5'" and "5," an octave up and down; "@name" is a theme
//     drops 0.2         notes of the chord now and then, so many a beat
//     beat "x . o ."    blows: "X" strong, "x", "o" soft
//
// Whatever comes again is a little different: patterns turn, and a second voice joins a melody that is alone.
//
// A part that is told to play something softer or louder has a number at the end: "voice melody "..." 0.6". How loud it
// is beside the others is up to its level.
class Score {
public:
    // Remembers what others can refer to: "theme NAME "melody"", and all music.
    void Add(const engine::DataNode& row);
    const engine::DataNode* FindMusic(const std::string& id) const;
    const std::string* FindTheme(const std::string& name) const;

    Piece Write(const engine::DataNode& music) const;

private:
    std::map<std::string, std::string> themes;
    std::map<std::string, const engine::DataNode*> pieces;
};

// A sound: notes one by one, each with its instrument.
//
//     space 3 0.5                 # the room, as for music
//     round 8                     # a sound that loops, and for how long it goes before it does
//     drop D5 0.1 0.3 0.8 -0.5    # pitch, seconds until it begins, length, strength, side
//     narrator A2 says intro_words 0.5 1.2    # murmurs a term or a text in quotes; seconds until it begins, pace
using Texts = std::map<std::string, std::string>;   // by their terms
Piece WriteSound(const engine::DataNode& take, const Texts& texts = {});

}   // namespace synth
