#pragma once

#include "engine/system/DataFile.h"
#include "synth/Signal.h"

namespace synth {

struct Note {
    double start = 0;   // in seconds
    double length = 1;
    float pitch = 60;        // in semitones; 60 is the middle C
    float strength = 0.7f;   // from 0 to 1: louder and brighter
    float pan = 0;           // from -1, left, to 1
    uint32_t seed = 0;       // no two notes are quite the same
};

// A timbre: how a note begins and ends, how bright it is, how far away. What vibrates is up to the derived classes.
//
//     instrument harp            # a name
//         pluck 4 0.5            # what vibrates
//         low 3000 0.5           # "low", "band" or "high" pass: cutoff for the middle C, how far it follows the pitch
//         opens 0.4 1.5          # the cutoff moves to 0.4 times that within 1.5 s
//         sways 1.3 0.1          # and goes up and down by a factor of 1.3, once in 10 s
//         peak 0.5               # of the filter at its cutoff
//         envelope 0.01 0 1 0.8  # seconds of attack and decay, level after it, seconds of release
//         tremolo 4 0.2          # times a second, depth
//         swell 0.4              # long notes grow by that much towards their middle, and brighten
//         level -6               # in dB
//         room 0.4               # how much of it the room gives back
//         wide 0.5               # low notes to the left, high ones to the right
//         home 72                # the pitch at which it is as loud as all others
class Instrument {
public:
    static std::unique_ptr<Instrument> Read(const engine::DataNode& row);
    virtual ~Instrument() = default;

    // Adds the note to what is played already. When the music goes round, its end is heard at the beginning.
    void Play(const Note& note, bool isRound, Stereo& sum);
    float Home() const { return home; }
    float ToRoom() const { return toRoom; }

protected:
    // How long the note can be heard once it has begun, in seconds.
    virtual double Ring(const Note& note) const { return note.length + release; }
    virtual bool EndsWithNote() const { return true; }
    virtual void Sound(const Note& note, Stereo& tone) = 0;
    virtual void ReadOwn(const engine::DataNode& line) { line.Report("nobody knows what that is"); }

    double attack = 0.005, decay = 0, release = 0.1;
    float sustain = 1;

private:
    void ReadLine(const engine::DataNode& line);
    void Shape(const Note& note, Stereo& tone) const;
    void Colour(const Note& note, Stereo& tone) const;
    float Swollen(const Note& note, double time) const;

    enum class Passes { All, Low, Band, High } passes = Passes::All;
    float cutoff = 20000, follow = 0, opening = 1, openingTime = 1, sway = 1, swayRate = 0, damping = 1.4f;
    float tremoloRate = 0, tremoloDepth = 0, swell = 0;
    float level = 1, toRoom = 0.3f, width = 0, home = 60;
    Stereo tone;
};

}   // namespace synth
