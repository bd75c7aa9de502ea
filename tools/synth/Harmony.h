#pragma once

namespace synth {

// "C4" is 60, "F#2", "Bb3"; none when it is no note.
std::optional<int> ReadPitch(std::string_view text);

// A home note and its scale: "D dorian".
class Key {
public:
    // False when nobody knows the note or the scale.
    bool Read(std::string_view home, std::string_view scale);
    // 1 is the home note nearest to the middle C, 8 the one above it, 0 the step below 1.
    int Pitch(int step) const;

private:
    int home = 60;
    std::vector<int> steps = {0, 2, 4, 5, 7, 9, 11};
};

// "Fmaj9", "Am7", "Bb/D", "Gsus2".
struct Chord {
    int root = 0, bass = 0;   // from 0, C, to 11
    std::vector<int> tones;   // above the root, in semitones, in the order of their weight: what colours it comes first

    static std::optional<Chord> Read(std::string_view text);
    bool Has(int pitch) const;
};

// Leads so many voices to a chord, each as little as possible, without crowding at the bottom.
std::vector<int> LeadVoices(const std::vector<int>& before, const Chord& chord, int voices, int lowest, int highest);

// A note that lies under others, as those of pads and basses do; from and to in seconds.
struct HeldNote {
    double from, to;
    int pitch;
};

// How many of the notes that effects use (C, D, E, G and A) sound wrong over so many seconds, from 0 to 1: they lie a
// semitone above a held note, in whatever octave, and aren't in the chord themselves.
double ClashesWithEffects(const std::vector<HeldNote>& notes, double length);
// The part of the time in which held notes stand a minor ninth apart, which grates.
double MinorNinths(const std::vector<HeldNote>& notes, double length);

}   // namespace synth
