/*
 * Turns written notes, scales and chords into semitones, chooses the voices of a chord, and
 * measures how much held notes clash. The readers share TakeNote, which cuts off what it has read,
 * so that each caller judges the rest. LeadVoices tries every set of chord tones in a range and
 * keeps the one that Fault finds least bad; the order of tones in CHORDS is the weight they have
 * there. The two measures at the end go through ShareOf, which cuts time wherever a note begins or
 * ends.
 */
#include "synth/Harmony.h"

#include "engine/base/Text.h"

namespace synth {

namespace {

// The note that a text begins with, from 0 to 11; takes it off.
std::optional<int> TakeNote(std::string_view& text) {
    if (text.empty() || text[0] < 'A' || text[0] > 'G') return std::nullopt;
    // Indexed by letter from A, while the numbers count from C: A is 9, B is 11, C is 0.
    constexpr int NOTES[] = {9, 11, 0, 2, 4, 5, 7};
    int note = NOTES[text[0] - 'A'];
    text.remove_prefix(1);
    while (!text.empty() && (text[0] == '#' || text[0] == 'b')) {
        note += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    // The remainder of a negative number is negative in C++, hence the 12: "Cb" is -1 and becomes
    // 11, "B#" is 12 and becomes 0.
    return (note + 12) % 12;
}

// Semitones above the home note, rising, without the octave: Key::Pitch takes the size of the list
// as the steps of an octave, which may be 5, 6 or 7.
const std::map<std::string_view, std::vector<int>> SCALES = {
    {"major", {0, 2, 4, 5, 7, 9, 11}},    {"minor", {0, 2, 3, 5, 7, 8, 10}},  {"dorian", {0, 2, 3, 5, 7, 9, 10}},
    {"phrygian", {0, 1, 3, 5, 7, 8, 10}}, {"lydian", {0, 2, 4, 6, 7, 9, 11}}, {"mixolydian", {0, 2, 4, 5, 7, 9, 10}},
    {"harmonic", {0, 2, 3, 5, 7, 8, 11}}, {"pentatonic", {0, 2, 4, 7, 9}},    {"pentatonic-minor", {0, 3, 5, 7, 10}},
    {"whole", {0, 2, 4, 6, 8, 10}},
};

// The tones of each chord, in semitones above the root. The third, or what replaces it, comes first, then the colours
// and the fifth. The root comes last, because the bass plays it already.
const std::map<std::string_view, std::vector<int>> CHORDS = {
    {"", {4, 7, 0}},
    {"m", {3, 7, 0}},
    {"5", {7, 0}},
    {"6", {4, 9, 7, 0}},
    {"69", {4, 9, 2, 7, 0}},
    {"m6", {3, 9, 7, 0}},
    {"7", {4, 10, 7, 0}},
    {"9", {4, 10, 2, 7, 0}},
    {"13", {4, 10, 9, 2, 7, 0}},
    {"maj7", {4, 11, 7, 0}},
    {"maj9", {4, 11, 2, 7, 0}},
    {"maj13", {4, 11, 9, 2, 7, 0}},
    {"maj7#11", {4, 11, 6, 7, 0}},
    {"m7", {3, 10, 7, 0}},
    {"m9", {3, 10, 2, 7, 0}},
    {"m11", {3, 10, 5, 2, 7, 0}},
    {"mmaj7", {3, 11, 7, 0}},
    {"add9", {4, 2, 7, 0}},
    {"madd9", {3, 2, 7, 0}},
    {"sus2", {2, 7, 0}},
    {"sus4", {5, 7, 0}},
    {"7sus4", {5, 10, 7, 0}},
    {"9sus4", {5, 10, 2, 7, 0}},
    {"dim", {3, 6, 0}},
    {"dim7", {3, 6, 9, 0}},
    {"m7b5", {3, 6, 10, 0}},
    {"7b9", {4, 10, 1, 7, 0}},
    {"aug", {4, 8, 0}},
};

// Only a distance of exactly 13 counts, as from 60 to 73. A plain semitone or two octaves and a
// semitone don't.
bool HasMinorNinth(const std::vector<int>& pitches) {
    return std::ranges::any_of(pitches, [&](int low) { return std::ranges::count(pitches, low + 13) > 0; });
}

// `look` judges the notes that sound together, from 0 to 1. Answers the average over the whole length.
template <class Look>
double ShareOf(const std::vector<HeldNote>& notes, double length, Look look) {
    // Between two neighbouring changes no note begins or ends, so one look at the middle of such a
    // slice holds for all of it. Notes that begin together give slices of length 0, which add
    // nothing.
    std::vector<double> changes;
    for (const HeldNote& note : notes) changes.insert(changes.end(), {note.from, note.to});
    std::ranges::sort(changes);
    double sum = 0;
    for (size_t i = 1; i < changes.size(); ++i) {
        std::vector<int> pitches;
        for (const HeldNote& note : notes) {
            if (note.from <= changes[i - 1] && note.to >= changes[i]) pitches.push_back(note.pitch);
        }
        sum += (changes[i] - changes[i - 1]) * look(pitches);
    }
    return length > 0 ? sum / length : 0;
}

// What is wrong with a set of voices, given where they come from; less is better.
float Fault(const std::vector<int>& voices, const std::vector<int>& before, const Chord& chord, float middle) {
    float fault = 0, sum = 0;
    for (size_t i = 0; i < voices.size(); ++i) {
        sum += float(voices[i]);
        if (i == 0) continue;
        // LeadVoices passes the voices in rising order, so a gap is at least 1. The limits below
        // add up: a semitone above 47 costs 6 + 6 = 12, above 40 it costs 20.
        int gap = voices[i] - voices[i - 1];
        if (gap < 2) fault += 6;                         // notes a semitone apart rub against each other
        if (gap < 3 && voices[i - 1] < 55) fault += 6;   // close notes are mud down there
        if (gap < 5 && voices[i - 1] < 48) fault += 8;
        if (gap > 9) fault += float(gap - 9) * 2;   // a hole
    }
    if (HasMinorNinth(voices)) fault += 30;
    for (size_t i = 0; i < chord.tones.size(); ++i) {
        int tone = (chord.root + chord.tones[i]) % 12;
        auto count = std::ranges::count_if(voices, [&](int voice) { return voice % 12 == tone; });
        // Tones cost less the later they stand in the list: 25 when the first is missing, then 9,
        // 4.5, 3. A doubled tone costs the same however often it sounds.
        if (count == 0) fault += i == 0 ? 25 : 9 / float(i);
        if (count > 1) fault += i == 0 ? 8 : 4;
    }
    // Far from the middle of the range there is no room to move on.
    fault += 0.35f * std::abs(sum / float(voices.size()) - middle);
    // Voices are compared by their place from the bottom. Beyond 4 semitones each further one
    // costs three times as much: a move of 6 costs 6 + 2 * 2 = 10. With nothing before, moving
    // costs nothing.
    for (size_t i = 0; i < before.size() && i < voices.size(); ++i) {
        auto way = float(std::abs(voices[i] - before[i]));
        fault += way + (way > 4 ? 2 * (way - 4) : 0);
    }
    return fault;
}

}   // namespace

std::optional<int> ReadPitch(std::string_view text) {
    std::optional<int> note = TakeNote(text);
    // Exactly one digit must be left after the note, so "C" and "C10" are refused. "F#2" gives 6 +
    // 12 * 3 = 42.
    if (!note || text.size() != 1 || text[0] < '0' || text[0] > '9') return std::nullopt;
    return *note + 12 * (text[0] - '0' + 1);
}

bool Key::Read(std::string_view homeNote, std::string_view scale) {
    std::optional<int> note = TakeNote(homeNote);
    auto found = SCALES.find(scale);
    if (!note || found == SCALES.end()) return false;
    // Notes above F sharp go below the middle C, which keeps home from 55 to 66: G is 55, F sharp
    // 66.
    home = 60 + (*note > 6 ? *note - 12 : *note);
    steps = found->second;
    return true;
}

int Key::Pitch(int step) const {
    auto count = int(steps.size());
    // Division rounds towards zero, so steps below 1 are shifted first to round down. With 7
    // steps, step 8 is octave 1, index 0; step 0 is octave -1, index 6, a semitone below home in
    // major.
    int octave = step >= 1 ? (step - 1) / count : (step - count) / count;
    return home + 12 * octave + steps[size_t(step - 1 - octave * count)];
}

std::optional<Chord> Chord::Read(std::string_view text) {
    Chord chord;
    std::optional<int> root = TakeNote(text);
    if (!root) return std::nullopt;
    chord.root = chord.bass = *root;
    size_t slash = text.find('/');
    if (slash != std::string_view::npos) {
        std::string_view below = text.substr(slash + 1);
        // Nothing may follow the bass note. "Am7/G" has root 9 and bass 7, and "m7" is looked up;
        // the tones stay those of Am7.
        std::optional<int> bass = TakeNote(below);
        if (!bass || !below.empty()) return std::nullopt;
        chord.bass = *bass;
        text = text.substr(0, slash);
    }
    auto found = CHORDS.find(text);
    if (found == CHORDS.end()) return std::nullopt;
    chord.tones = found->second;
    return chord;
}

bool Chord::Has(int pitch) const {
    // Works in every octave, also below the root, since a negative multiple of 12 leaves 0 too.
    return std::ranges::any_of(tones, [&](int tone) { return (pitch - root - tone) % 12 == 0; });
}

std::vector<int> LeadVoices(const std::vector<int>& before, const Chord& chord, int voices, int lowest, int highest) {
    std::vector<int> pitches, chosen, best;
    for (int pitch = lowest; pitch <= highest; ++pitch) {
        if (chord.Has(pitch)) pitches.push_back(pitch);
    }
    float least = std::numeric_limits<float>::max(), middle = float(lowest + highest) / 2;
    auto choose = [&](auto& self, size_t from) -> void {
        if (int(chosen.size()) == voices) {
            float fault = Fault(chosen, before, chord, middle);
            // Of equal sets the first found stays, so the result is the same each time. If the
            // range holds fewer chord tones than voices, no set is ever complete and the answer is
            // empty.
            if (fault < least) {
                least = fault;
                best = chosen;
            }
            return;
        }
        for (size_t i = from; i < pitches.size(); ++i) {
            chosen.push_back(pitches[i]);
            // Going on behind i keeps the voices rising, uses no pitch twice and meets each set
            // once. The number of sets grows fast with the range: 4 voices out of 10 pitches make
            // 210.
            self(self, i + 1);
            chosen.pop_back();
        }
    };
    choose(choose, 0);
    return best;
}

double ClashesWithEffects(const std::vector<HeldNote>& notes, double length) {
    constexpr std::array EFFECTS = {0, 2, 4, 7, 9};
    return ShareOf(notes, length, [&](const std::vector<int>& pitches) {
        // The remainder is an index, so pitches must not be negative.
        std::array<bool, 12> held{};
        for (int pitch : pitches) held[size_t(pitch % 12)] = true;
        // Adding 11 finds the semitone below without going under 0: for C it is B. A held B thus
        // spoils C unless C is held too, and each spoilt note adds 0.2.
        auto clashes = [&](size_t note) { return !held[note] && held[(note + 11) % 12]; };
        return double(std::ranges::count_if(EFFECTS, clashes)) / double(EFFECTS.size());
    });
}

double MinorNinths(const std::vector<HeldNote>& notes, double length) { return ShareOf(notes, length, HasMinorNinth); }

}   // namespace synth
