/*
 * Turns rows of data into a Piece, which an Orchestra can then play. For music, a Writer first
 * reads all settings, parts and sections, and only then walks through the form, playing each
 * section's rows for each part. Beats in a section count from its own beginning; `now` places them
 * in the piece, and Add turns them into seconds. Chords and basses go through Hold, which writes a
 * note down only when it ends, so Write has to end them all after the last section. WriteSound
 * goes a shorter way: its rows give seconds already, and it needs no Writer.
 */
#include "synth/Score.h"

#include "synth/Voice.h"

#include <charconv>

#include "engine/base/Text.h"

namespace synth {

using engine::DataNode;

namespace {

// A word of a bar, with its time and length in beats.
struct Cell {
    // Both count from the beginning of the text that ReadBars got, not from that of the section.
    double at, length;
    std::string word;
};

Space ReadSpace(const DataNode& row) {
    return {float(row.Number(1, 3)), float(row.Number(2, 0.5)), float(row.Number(3, 1))};
}

// "-" makes the word before it longer, also across the bar.
std::vector<Cell> ReadBars(std::string_view text, double barLength, int& bars) {
    std::vector<Cell> cells;
    bars = 0;
    for (const std::string& bar : engine::Split(text, '|')) {
        std::vector<std::string> words;
        for (std::string& word : engine::Split(bar, ' ')) {
            if (!word.empty()) words.push_back(std::move(word));
        }
        for (size_t i = 0; i < words.size(); ++i) {
            // The words of a bar share it evenly. In a bar of 4 beats, "1 - 3 5" has words of 1
            // beat each, so that 1 lasts for 2 beats, 3 begins at 2 and 5 at 3.
            double length = barLength / double(words.size());
            // The very first word has nothing before it to make longer, so a "-" there becomes a
            // cell of its own, which PlayCells leaves out.
            if (words[i] == "-" && !cells.empty()) {
                cells.back().length += length;
            } else {
                cells.push_back({bars * barLength + double(i) * length, length, words[i]});
            }
        }
        // A bar without words counts, too: it adds no cells, but what follows still begins a bar
        // later.
        ++bars;
    }
    return cells;
}

// Parts that play one of these go on from one section to the next, if both sections have them.
const std::set<std::string> HOLDING = {"chords", "bass", "lasts"};

// A chord and its place, in beats from the beginning of its section.
struct ChordAt {
    double at, length;
    Chord chord;
};

struct Section {
    std::vector<ChordAt> chords;
    double length = 0;   // in beats
    float softest = 1, loudest = 1;
    // These point into the data, which must live as long as the Writer. Sections that are like
    // each other share rows.
    std::map<std::string, const DataNode*> rows;   // by part

    // Finds the first chord that ends after this beat; beats behind the last chord get the last
    // one, so there must be at least one. The small tolerance helps rounded beats: with chords of
    // 4 beats, 3.9999999 already belongs to the second. Voicing compares addresses, so this
    // returns a reference and no copy.
    const Chord& ChordOf(double beat) const {
        auto found = std::ranges::find_if(chords, [&](auto& each) { return beat < each.at + each.length - 1e-6; });
        return found == chords.end() ? chords.back().chord : found->chord;
    }
};

// What a row says about a part, together with what it is playing at the moment. The second half
// lives on from section to section, so that notes can last and voices can be led across the
// border.
struct Part {
    Line line;
    int low = 48, high = 72, voices = 4;
    float pan = 0;
    int octave = 0;
    double early = 0;   // slow notes begin a little before the beat, so that they are there on it

    // A note that has begun but isn't in the line yet, since its length is still open. It keeps
    // the strength that it began with.
    struct Held {
        double since;   // in beats
        float strength;
    };
    std::map<int, Held> held;   // by pitch
    std::vector<int> voicing;   // the notes of the last chord
    // The chord that the voicing was made for. It is compared by address, so an equal chord at
    // another place is led anew, while a section of one chord that repeats keeps its voicing.
    const Chord* voiced = nullptr;
};

// Writes one piece and is used up by that, as Write gives the piece away.
class Writer {
public:
    Writer(const DataNode& music, const Score& score) : music(music), score(score) {}
    Piece Write();

private:
    void Read(const DataNode& piece);
    void ReadPart(const DataNode& row);
    void ReadSection(const DataNode& row);
    void ReadLine(const DataNode& line, Section& section);
    void Play(const Section& section);
    void Play(Part& part, const Section& section, const DataNode& row);
    void PlayChords(Part& part, const Section& section, float strength);
    void PlayBass(Part& part, const Section& section, float strength);
    void Remember(const ChordAt& chord, const std::vector<int>& pitches);
    void PlayCells(Part& part, const Section& section, const DataNode& row, float strength);
    void Sing(const Part& part, int pitch, Cell& cell, float& strength) const;
    void PlaySecondVoice(Part& part, const Section& section, const Cell& cell, int above, float strength);
    void PlayDrops(Part& part, const Section& section, float density, float strength);
    const std::vector<int>& Voicing(Part& part, const Chord& chord);
    std::optional<int> PitchOf(Part& part, const Section& section, const std::string& how, const Cell& cell,
                               bool turned);
    static int BassOf(const Part& part, const Chord& chord);
    void Doubt(const Part& part, const Section& section, const Cell& cell, int pitch);
    void DoubtHeldNotes();
    void Hold(Part& part, const std::set<int>& pitches, double beat, float strength);
    void Add(Part& part, int pitch, double beat, double length, float strength);
    double Seconds(double beat) const;
    float StrengthAt(const Section& section, double beat) const;

    const DataNode& music;
    const Score& score;
    const DataNode* form = nullptr;
    Piece piece;
    Key scale;
    // The tempo is in beats per minute, a bar's length in beats. Swing is the part of a beat that
    // its first half takes, so 0.5 is even.
    double tempo = 60, barLength = 4, swing = 0.5;
    // All pitches in here are those before transposition. Add and Remember apply it on the way
    // into the piece; anything else that writes pitches there has to do so, too.
    int transposition = 0;   // in semitones
    std::vector<Part> parts;
    std::map<std::string, Section> sections;
    double now = 0;                          // beats before the section that is being written
    // Counted by row and not by section: sections that share a row, through "like" or
    // "everywhere", go on counting together.
    std::map<const DataNode*, int> played;   // how often
    // All parts draw from this one, and each Writer begins it with the same 1.
    Noise dice{1};
};

Piece Writer::Write() {
    piece.isRound = true;
    Read(music);
    // Word 0 is the key of the row, so the names of the sections begin at 1.
    for (size_t i = 1; form && i < form->Size(); ++i) {
        auto section = sections.find(form->Word(i));
        if (section == sections.end()) {
            form->Report(fmt::format("there is no section \"{}\"", form->Word(i)));
        } else {
            Play(section->second);
        }
    }
    for (Part& part : parts) {
        // Ends what is still held. Without this, the last chords and basses would be missing, and
        // it must happen before the line is moved away.
        Hold(part, {}, now, 0);
        piece.lines.push_back(std::move(part.line));
    }
    piece.length = Seconds(now);
    // Needs the length of the piece, so it comes after that is set.
    DoubtHeldNotes();
    // A member isn't moved by itself on return; without the move, all notes would be copied.
    return std::move(piece);
}

void Writer::Read(const DataNode& what) {
    // The other music is read first, so that the rows of this one can replace its settings and
    // sections.
    if (what.Word(2) == "like") {
        const DataNode* other = score.FindMusic(what.Word(3));
        if (other && other != &what) {
            Read(*other);
        } else {
            what.Report(fmt::format("there is no music \"{}\"", what.Word(3)));
        }
    }
    // The order of rows matters. The meter must stand before the sections, because bars are
    // measured while chords are read, and parts must stand before the sections that name them.
    // Tempo, swing, key and transposition are used only when playing begins, so they may stand
    // anywhere, and the last one counts.
    for (const DataNode& row : what.Children()) {
        const std::string& key = row.Key();
        if (key == "tempo") {
            tempo = row.Number(1, 60);
        } else if (key == "meter") {
            barLength = row.Number(1, 4);
        } else if (key == "swing") {
            swing = row.Number(1, 0.5);
        } else if (key == "key") {
            if (!scale.Read(row.Word(1), row.Word(2))) row.Report("nobody knows this key");
        } else if (key == "transpose") {
            transposition = row.Int(1);
        } else if (key == "space") {
            piece.space = ReadSpace(row);
        } else if (key == "part") {
            ReadPart(row);
        } else if (key == "section") {
            ReadSection(row);
        } else if (key == "everywhere") {
            // Reaches just the sections that have been read so far, and replaces what they had for
            // the same part.
            for (auto& [name, section] : sections) {
                for (const DataNode& line : row.Children()) ReadLine(line, section);
            }
        } else if (key == "form") {
            form = &row;
        } else if (key != "jukebox" && key != "level" && key != "volume") {
            // The three keys above are let through without a report, since nothing here makes use
            // of them.
            row.Report("nobody knows what that is");
        }
    }
}

void Writer::ReadPart(const DataNode& row) {
    Part& part = parts.emplace_back();
    part.line.name = row.Word(1);
    part.line.instrument = row.Word(2);
    // A level that is set, even to 0, makes the Orchestra measure the whole line and bring it to
    // that level. An empty one, as in WriteSound, would use the instrument's own gain.
    part.line.level = 0;
    // After the name and the instrument, words come in pairs of a name and its value. A last name
    // without a value is passed over.
    for (size_t i = 3; i + 1 < row.Size(); i += 2) {
        const std::string& what = row.Word(i);
        if (what == "low" || what == "high") {
            std::optional<int> pitch = ReadPitch(row.Word(i + 1));
            if (!pitch) row.Report(fmt::format("\"{}\" is no note", row.Word(i + 1)));
            (what == "low" ? part.low : part.high) = pitch.value_or(60);
        } else if (what == "voices") {
            part.voices = row.Int(i + 1, 4);
        } else if (what == "level") {
            part.line.level = float(row.Number(i + 1));
        } else if (what == "pan") {
            part.pan = float(row.Number(i + 1));
        } else if (what == "octave") {
            part.octave = row.Int(i + 1);
        } else if (what == "early") {
            part.early = row.Number(i + 1);
        } else {
            row.Report(fmt::format("nobody knows \"{}\"", what));
        }
    }
}

void Writer::ReadSection(const DataNode& row) {
    Section section;
    if (row.Word(2) == "like") {
        if (!sections.contains(row.Word(3))) row.Report(fmt::format("there is no section \"{}\" yet", row.Word(3)));
        // This is a copy, so the lines below replace chords or parts here while the other section
        // stays as it was. That one must stand earlier in the data.
        section = sections[row.Word(3)];
    }
    for (const DataNode& line : row.Children()) ReadLine(line, section);
    // Every note that is looked up in a chord needs one, so a section without any isn't kept.
    if (section.chords.empty()) {
        row.Report("a section needs chords");
        return;
    }
    // A section of the same name is replaced. That is how music that is like another changes
    // single sections of it.
    sections[row.Word(1)] = std::move(section);
}

void Writer::ReadLine(const DataNode& line, Section& section) {
    if (line.Key() == "chords") {
        // Chords from a section that this one is like are replaced as a whole, not added to.
        section.chords.clear();
        int bars = 0;
        for (const Cell& cell : ReadBars(line.Word(1), barLength, bars)) {
            std::optional<Chord> chord = Chord::Read(cell.word);
            if (!chord) line.Report(fmt::format("\"{}\" is no chord", cell.word));
            // A word that can't be read becomes a major chord on C, so that the chords after it
            // keep their places.
            section.chords.push_back({cell.at, cell.length, chord.value_or(Chord{0, 0, {4, 7, 0}})});
        }
        // Only the chords decide how long a section is; the rows of the parts are repeated or cut
        // to fit.
        section.length = bars * barLength;
    } else if (line.Key() == "loud") {
        section.softest = float(line.Number(1, 1));
        // With one number, the section is equally loud from beginning to end.
        section.loudest = float(line.Number(2, section.softest));
    } else if (std::ranges::any_of(parts, [&](const Part& part) { return part.line.name == line.Key(); })) {
        section.rows[line.Key()] = &line;
    } else {
        line.Report("there is no such part");
    }
}

void Writer::Play(const Section& section) {
    // Goes through all parts, also those without a row here, because their held notes must end
    // where this section begins.
    for (Part& part : parts) {
        auto row = section.rows.find(part.line.name);
        bool isHolding = row != section.rows.end() && HOLDING.contains(row->second->Word(1));
        // Parts that go on holding are left alone here: their next Hold decides which notes end
        // and which sound on across the border.
        if (!isHolding) Hold(part, {}, now, 0);
        if (row != section.rows.end()) Play(part, section, *row->second);
    }
    now += section.length;
}

void Writer::Play(Part& part, const Section& section, const DataNode& row) {
    const std::string& how = row.Word(1);
    if (how == "chords") {
        PlayChords(part, section, float(row.Number(2, 0.7)));
    } else if (how == "lasts") {
        // If the next section has this as well, the note just goes on, and it becomes a single
        // long one. The loudness of the section doesn't change it, and it isn't among the notes
        // that DoubtHeldNotes looks at.
        Hold(part, {part.low}, now, float(row.Number(2, 0.7)));
    } else if (how == "bass") {
        PlayBass(part, section, float(row.Number(2, 0.7)));
    } else if (how == "drops") {
        PlayDrops(part, section, float(row.Number(2, 0.2)), float(row.Number(3, 0.6)));
    } else if (how == "line" || how == "pattern" || how == "melody" || how == "beat") {
        PlayCells(part, section, row, float(row.Number(3, 0.7)));
    } else if (how != "rests") {
        row.Report(fmt::format("nobody can play \"{}\"", how));
    }
}

// The notes that this part plays for a chord, from the lowest. They are as near to its last ones as possible.
const std::vector<int>& Writer::Voicing(Part& part, const Chord& chord) {
    // Leads the voices once for each change of chord and otherwise returns the same notes. So all
    // notes of a pattern over one chord count through the same voicing.
    if (part.voiced != &chord) part.voicing = LeadVoices(part.voicing, chord, part.voices, part.low, part.high);
    part.voiced = &chord;
    return part.voicing;
}

void Writer::PlayChords(Part& part, const Section& section, float strength) {
    for (const ChordAt& each : section.chords) {
        const std::vector<int>& voicing = Voicing(part, each.chord);
        Hold(part, {voicing.begin(), voicing.end()}, now + each.at, strength * StrengthAt(section, each.at));
        Remember(each, voicing);
    }
}

void Writer::PlayBass(Part& part, const Section& section, float strength) {
    for (const ChordAt& each : section.chords) {
        int bass = BassOf(part, each.chord);
        Hold(part, {bass}, now + each.at, strength * StrengthAt(section, each.at));
        Remember(each, {bass});
    }
}

// Notes down what sounds with this chord, for DoubtHeldNotes. It goes chord by chord, so a pitch
// that lasts over two chords stands here twice, while Hold makes one note of it.
void Writer::Remember(const ChordAt& chord, const std::vector<int>& pitches) {
    double from = Seconds(now + chord.at), to = Seconds(now + chord.at + chord.length);
    for (int pitch : pitches) piece.held.push_back({from, to, pitch + transposition});
}

// Holds these pitches: ends all other notes of the part, and begins those that are new.
void Writer::Hold(Part& part, const std::set<int>& pitches, double beat, float strength) {
    // If 60, 64 and 67 are held and 60, 64 and 69 come next, 67 is written with its full length
    // and 69 begins, while 60 and 64 sound on. Because notes are written when they end, a line
    // isn't sorted by their beginnings.
    std::erase_if(part.held, [&](auto& each) {
        auto& [pitch, held] = each;
        if (pitches.contains(pitch)) return false;
        Add(part, pitch, held.since, beat - held.since, held.strength);
        return true;
    });
    // Pitches that are held already keep their old beginning and strength, as try_emplace leaves
    // them untouched.
    for (int pitch : pitches) part.held.try_emplace(pitch, Part::Held{beat, strength});
}

void Writer::PlayCells(Part& part, const Section& section, const DataNode& row, float strength) {
    std::string text = row.Word(2);
    if (text.starts_with('@')) {
        const std::string* theme = score.FindTheme(text.substr(1));
        if (!theme) row.Report(fmt::format("there is no theme \"{}\"", text));
        // A theme that isn't there becomes a rest.
        text = theme ? *theme : ".";
    }
    // A section that is played again is varied: patterns are turned, and a melody that is alone gets a second voice.
    int times = played[&row]++;
    auto isTune = [](auto& each) { return each.second->Word(1) == "melody"; };
    // Only from the second time on, and only if no other part has a melody in this section.
    bool hasCompany = times > 0 && row.Word(1) == "melody" && std::ranges::count_if(section.rows, isTune) == 1;
    int bars = 0;
    std::vector<Cell> cells = ReadBars(text, barLength, bars);
    // Repeats the text until the section is full. The tolerance keeps a rounding error from
    // starting one round too many.
    for (double start = 0; start < section.length - 1e-6; start += bars * barLength) {
        // A copy, since the cell is moved, loses its accent mark and may be shortened, while the
        // next round needs it unchanged.
        for (Cell cell : cells) {
            cell.at += start;
            // What would begin behind the end of the section is left out; what begins in time
            // keeps its length.
            if (cell.word == "." || cell.word == "-" || cell.at > section.length - 1e-6) continue;
            float accent = cell.word.ends_with('!') ? 1.25f : 1;
            if (accent > 1) cell.word.pop_back();
            // For a beat, the letter alone decides: "X" is strong, "x" normal, and any other word
            // soft. An exclamation mark makes no difference here.
            if (row.Word(1) == "beat") accent = cell.word == "X" ? 1.2f : cell.word == "x" ? 0.95f : 0.65f;
            if (row.Word(1) == "pattern" && std::fmod(cell.at, 1) > 0.01) {
                // Notes between the beats are softer, and now and then left out.
                accent *= 0.88f;
                if (dice.Unit() < 0.07f) continue;
            }
            auto bar = int(cell.at / barLength + 1e-6);
            // Bars count from the beginning of the section. The first time nothing is turned, the
            // second time every other bar, the third time the last two of each four, and then it
            // starts over. Only patterns heed this.
            bool turned = times % 3 == 1 ? bar % 2 == 1 : times % 3 == 2 && bar % 4 > 1;
            std::optional<int> pitch = PitchOf(part, section, row.Word(1), cell, turned);
            if (!pitch) {
                row.Report(fmt::format("nobody can play \"{}\"", cell.word));
                continue;
            }
            float loud = strength * accent * StrengthAt(section, cell.at);
            if (row.Word(1) == "melody") {
                Doubt(part, section, cell, *pitch);
                Sing(part, *pitch, cell, loud);
            }
            // Comes after Sing, so the second voice breathes together with the first and follows
            // its strength.
            if (hasCompany) PlaySecondVoice(part, section, cell, *pitch, 0.6f * loud);
            Add(part, *pitch, now + cell.at, cell.length, loud);
        }
    }
}

// High notes are stronger, and a breath follows long ones, as when somebody sings.
void Writer::Sing(const Part& part, int pitch, Cell& cell, float& strength) const {
    int middle = scale.Pitch(5) + 12 * part.octave;
    // Each semitone above or below the fifth step of the scale changes the strength by 1.5 %, up
    // to 15 % at ten semitones. Four semitones above give 1.06.
    strength *= std::clamp(1 + 0.015f * float(pitch - middle), 0.85f, 1.15f);
    // Only the end is cut, so the next note still begins on time.
    if (cell.length >= 2) cell.length -= 0.3;
}

// Adds a second voice below long notes: a note of the chord, a third to a sixth away.
void Writer::PlaySecondVoice(Part& part, const Section& section, const Cell& cell, int above, float strength) {
    if (cell.length < 1.5) return;
    const Chord& chord = section.ChordOf(cell.at);
    // Searches downwards and takes the first note that fits. Below a 72 over C major, 69 and 68
    // are no notes of the chord, so it is 67. If none fits, there is no second voice.
    for (int pitch = above - 3; pitch >= above - 9; --pitch) {
        if (chord.Has(pitch)) return Add(part, pitch, now + cell.at, cell.length, strength);
    }
}

// Turned patterns go down where they went up.
std::optional<int> Writer::PitchOf(Part& part, const Section& section, const std::string& how, const Cell& cell,
                                   bool turned) {
    // The word has said all it can in the accent; every stroke has the same pitch.
    if (how == "beat") return part.low;
    std::string_view word = cell.word;
    int bend = 0, number = 0;
    // Signs stand before the number and marks for octaves behind it: "b3'" is the third step with
    // a bend of -1 + 12 = 11 semitones.
    for (; word.starts_with('#') || word.starts_with('b'); word.remove_prefix(1)) bend += word[0] == '#' ? 1 : -1;
    for (; word.ends_with('\'') || word.ends_with(','); word.remove_suffix(1)) bend += word.back() == ',' ? -12 : 12;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // What is left must be a number and nothing else, so "3x" or an empty word is refused, and
    // PlayCells reports it.
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    const Chord& chord = section.ChordOf(cell.at);
    if (how == "melody") return scale.Pitch(number) + 12 * part.octave + bend;
    if (how == "pattern") {
        const std::vector<int>& voicing = Voicing(part, chord);
        auto count = int(voicing.size());
        if (number < 1 || count == 0) return std::nullopt;
        // Numbers count the notes of the voicing from 1 and go on an octave higher. With 48, 52
        // and 55, a 4 is 48 + 12 = 60; turned, it is 55 + 12 = 67.
        int place = (number - 1) % count;
        return voicing[size_t(turned ? count - 1 - place : place)] + 12 * ((number - 1) / count) + bend;
    }
    // The note of the chord that is nearest to this step of a major scale.
    constexpr int STEPS[] = {0, 2, 4, 5, 7, 9, 11};
    if (number < 1) return std::nullopt;
    // Begins with the bass itself, which stays if no note of the chord is nearer. Over C minor, a
    // 3 looks for 4 semitones and finds 3; a 2 looks for 2, finds 3 nearer than 0, and plays the
    // same note.
    int above = STEPS[(number - 1) % 7], best = 0;
    for (int tone : chord.tones) {
        // Counted upwards from the bass, which isn't always the root; adding 12 keeps the
        // remainder from being negative.
        int fromBass = (chord.root + tone - chord.bass + 12) % 12;
        if (std::abs(fromBass - above) < std::abs(best - above)) best = fromBass;
    }
    return BassOf(part, chord) + best + 12 * ((number - 1) / 7) + bend;
}

// The first pitch from `low` upwards that is the chord's bass, so at most 11 semitones above it.
// With low 40 and a bass on D, which is 2, this is 40 + (2 - 4 + 12) % 12 = 50. The part's `high`
// isn't asked.
int Writer::BassOf(const Part& part, const Chord& chord) { return part.low + (chord.bass - part.low % 12 + 12) % 12; }

void Writer::PlayDrops(Part& part, const Section& section, float density, float strength) {
    int last = 0;
    for (double at = 0; at < section.length; at += 0.5) {
        // There are two chances in each beat, so density is the average number of drops per beat:
        // 0.2 fills one half beat in ten.
        if (dice.Unit() > density / 2) continue;
        std::vector<int> pitches;
        for (int pitch = part.low; pitch <= part.high; ++pitch) {
            // Leaving out the last pitch means that no drop repeats the one before it. If there is
            // no other, this half beat stays silent.
            if (section.ChordOf(at).Has(pitch) && pitch != last) pitches.push_back(pitch);
        }
        if (pitches.empty()) continue;
        // The factor keeps the index inside the list even if the dice show a full 1.
        last = pitches[size_t(dice.Unit() * 0.999f * float(pitches.size()))];
        Add(part, last, now + at, 0.5, strength * (0.6f + 0.4f * dice.Unit()) * StrengthAt(section, at));
    }
}

// Reports a long note that lies a semitone above one of the chord. It grates, which may be meant or a slip.
void Writer::Doubt(const Part& part, const Section& section, const Cell& cell, int pitch) {
    const Chord& chord = section.ChordOf(cell.at);
    // An F over C major is such a note: it isn't in the chord, but the E below it is. Notes
    // shorter than a beat pass by too quickly to matter.
    if (cell.length < 1 || chord.Has(pitch) || !chord.Has(pitch - 1)) return;
    constexpr const char* NOTES[] = {"C", "Db", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"};
    // Bars count from 1 through the whole piece: in bars of 4 beats, beat 2 of a section that
    // begins at 16 is in bar 5. Notes are named as they are written, before transposition.
    piece.doubts.push_back(fmt::format("{}: bar {}, {} plays {} over a chord on {}", music.Word(1),
                                       int((now + cell.at) / barLength) + 1, part.line.name, NOTES[pitch % 12],
                                       NOTES[chord.root]));
}

// Reports held notes with which the game's sound effects would sound wrong, and those that grate with each other.
void Writer::DoubtHeldNotes() {
    // Both are shares of the piece's time, so 0.123 is reported as 12 %.
    double clashes = ClashesWithEffects(piece.held, piece.length), ninths = MinorNinths(piece.held, piece.length);
    auto doubt = [&](double share, const char* what) {
        piece.doubts.push_back(fmt::format("{}: {:.0f} % {}", music.Word(1), 100 * share, what));
    };
    if (clashes > 0.1) doubt(clashes, "of what effects play lies a semitone above held notes; transpose it");
    if (ninths > 0.15) doubt(ninths, "of its time has held notes a minor ninth apart");
}

void Writer::Add(Part& part, int pitch, double beat, double length, float strength) {
    // Notes never begin quite exactly, as when somebody plays them.
    double start = Seconds(beat);
    Note note;
    // `early` is in seconds here, unlike the beats around it. The note keeps its length, so it
    // ends earlier as well, and on the first beat of a piece it can begin a little before 0.
    note.start = start - part.early + 0.006 * dice.Next();
    // Both ends go through Seconds, so that swing stretches or shortens the note, too.
    note.length = Seconds(beat + length) - start;
    note.pitch = float(pitch + transposition);
    note.strength = std::clamp(strength * (1 + 0.06f * dice.Next()), 0.05f, 1.0f);
    note.pan = part.pan;
    // Counts through the line, so no two notes of a line share a seed.
    note.seed = uint32_t(part.line.notes.size() + 1);
    part.line.notes.push_back(note);
}

double Writer::Seconds(double beat) const {
    // Whole beats stay where they are, and swing only moves what lies between them. At tempo 60
    // with swing 0.6, beat 1.5 comes at 1.6 seconds, and beat 1.25 at 1.3.
    double whole = std::floor(beat), part = beat - whole;
    part = part < 0.5 ? 2 * part * swing : swing + (2 * part - 1) * (1 - swing);
    return (whole + part) * 60 / tempo;
}

float Writer::StrengthAt(const Section& section, double beat) const {
    // Goes evenly from one to the other: from 0.5 to 1 over 16 beats, beat 8 has 0.75. The beat
    // counts from the beginning of the section.
    return section.softest + (section.loudest - section.softest) * float(beat / section.length);
}

}   // namespace

// Music is kept as a pointer to its row, so the data must outlive the Score. A later row of the
// same name replaces the earlier one.
void Score::Add(const DataNode& row) {
    if (row.Key() == "theme") themes[row.Word(1)] = row.Word(2);
    if (row.Key() == "music") pieces[row.Word(1)] = &row;
}

const DataNode* Score::FindMusic(const std::string& id) const {
    auto found = pieces.find(id);
    return found == pieces.end() ? nullptr : found->second;
}

const std::string* Score::FindTheme(const std::string& name) const {
    auto found = themes.find(name);
    return found == themes.end() ? nullptr : &found->second;
}

// Each call has a Writer of its own, so nothing is left over from the piece before.
Piece Score::Write(const DataNode& music) const { return Writer(music, *this).Write(); }

static Note ReadNote(const DataNode& row, float pitch, uint32_t seed) {
    return {.start = row.Number(2, 0),
            .length = row.Number(3, 0.1),
            .pitch = pitch,
            .strength = float(row.Number(4, 0.7)),
            .pan = float(row.Number(5, 0)),
            .seed = seed};
}

static std::vector<Note> ReadSpeech(const DataNode& row, float pitch, const Texts& texts) {
    const std::string& said = row.Word(3);
    auto text = texts.find(said);
    // An underscore marks a term whose text should be there, so that is reported. Other words are
    // spoken as they stand.
    if (text == texts.end() && said.find('_') != std::string::npos) row.Report("there is no text of this term");
    std::vector<Note> notes = Murmur(text == texts.end() ? said : text->second, pitch, float(row.Number(5, 1)));
    if (notes.empty()) row.Report("there is nothing to say");
    // Murmur knows nothing of the row's own start, so all its notes are moved there together.
    for (Note& note : notes) note.start += row.Number(4, 0);
    return notes;
}

// One row makes one note, or many if it speaks. Instruments are named by the key of the row.
Piece WriteSound(const DataNode& take, const Texts& texts) {
    Piece piece;
    uint32_t count = 0;
    piece.space = {1.2f, 0.5f, 0.7f};
    for (const DataNode& row : take.Children()) {
        if (row.Key() == "space") piece.space = ReadSpace(row);
        if (row.Key() == "round") {
            piece.isRound = true;
            // The length of a round sound is fixed here, and notes don't change it, wherever this
            // row stands among them.
            piece.length = row.Number(1, 4);
        }
        std::optional<int> pitch = ReadPitch(row.Word(1));
        // Only rows whose first word is a pitch make notes.
        if (!pitch) continue;
        auto line = std::ranges::find(piece.lines, row.Key(), &Line::instrument);
        // Rows of the same instrument share a line. The new one is taken from what insert returns,
        // since the old iterator may no longer be valid.
        if (line == piece.lines.end()) line = piece.lines.insert(line, Line{row.Key(), row.Key(), {}, {}});
        std::vector<Note> notes = row.Word(2) == "says" ? ReadSpeech(row, float(*pitch), texts)
                                                        : std::vector{ReadNote(row, float(*pitch), ++count)};
        for (const Note& note : notes) {
            line->notes.push_back(note);
            // Reaches to the end of the last note; the Orchestra adds the time for fading itself.
            if (!piece.isRound) piece.length = std::max(piece.length, note.start + note.length);
        }
    }
    return piece;
}

}   // namespace synth
