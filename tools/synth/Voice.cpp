/*
 * Turns text into a line of notes and gives notes a vowel-like sound, in two halves that meet in
 * the note's seed. Murmur cuts the text into syllables, then gives each one a time, a pitch and a
 * seed that holds its vowel and its hiss. Throat unpacks that seed and shapes a buzz with three
 * moving resonances. The two need not be used together: another instrument can play the murmured
 * notes, and Throat finds a vowel in whatever seed it gets.
 */
#include "synth/Voice.h"

namespace synth {

namespace {

// -- Syllables. A note's seed tells the throat its vowel, and whether a hiss comes before it.

constexpr std::string_view VOWELS = "aeiouy";
// A bit above the rest of the seed: Murmur's other part reaches at most 5 + 999 * 6 = 5999.
constexpr uint32_t HISS = 1 << 16;

struct Syllable {
    size_t vowel = 0;
    bool hisses = false, isStressed = false;
    double pause = 0;   // the seconds of silence after the syllable
    char end = 0;       // the mark that ends the sentence after this syllable
};

// Apostrophes vanish, so "don't" stays one word. A bracket that is never closed silences the rest
// of the text.
std::string WithoutMarkup(std::string_view text) {
    std::string plain;
    char awaited = 0;
    for (char c : text) {
        if (awaited) awaited = c == awaited ? 0 : awaited;
        else if (c == '<' || c == '{') awaited = c == '<' ? '>' : '}';
        else if (c != '\'') plain += char(std::tolower(uint8_t(c)));
    }
    return plain;
}

// Each run of vowels makes one syllable, and so does each digit. "stone" gives one: s and t set
// the hiss, o takes it, and the last e is silent. In "the" the e sounds, as the word has no other
// syllable.
void AddWord(std::vector<Syllable>& syllables, std::string_view word) {
    size_t first = syllables.size();
    auto isVowel = [&](size_t i) { return VOWELS.find(word[i]) != std::string_view::npos; };
    bool hisses = false;
    for (size_t i = 0; i < word.size(); ++i) {
        bool isSilent = word[i] == 'e' && i + 1 == word.size() && syllables.size() > first;
        if (std::isdigit(uint8_t(word[i]))) {
            syllables.push_back({size_t(word[i]) % VOWELS.size()});
        } else if (!isVowel(i)) {
            hisses |= std::string_view("scftkxz").find(word[i]) != std::string_view::npos;
        } else if (!isSilent && (i == 0 || !isVowel(i - 1))) {
            syllables.push_back({VOWELS.find(word[i]), std::exchange(hisses, false)});
        }
    }
    // A word without vowels, such as "hmm", still takes its time, and back() below needs a
    // syllable.
    if (syllables.size() == first) syllables.push_back({});
    syllables[first].isStressed = word.size() > 3;
    syllables.back().pause = 0.025;
}

std::vector<Syllable> SyllablesOf(std::string_view text) {
    std::vector<Syllable> syllables;
    std::string word;
    // The added space closes a word that ends the text.
    for (char c : WithoutMarkup(text) + ' ') {
        if (std::isalnum(uint8_t(c))) {
            word += c;
            continue;
        }
        if (!word.empty()) AddWord(syllables, std::exchange(word, {}));
        if (syllables.empty()) continue;
        Syllable& last = syllables.back();
        if (c == '.' || c == '!' || c == '?') last.end = c, last.pause = 0.4;
        // The larger pause wins, so a line break after a full stop doesn't shorten its 0.4
        // seconds.
        if (c == ',' || c == ';' || c == ':' || c == '\n') last.pause = std::max(last.pause, 0.2);
    }
    // Text that stops without a mark still sinks like a finished sentence.
    if (!syllables.empty() && !syllables.back().end) syllables.back().end = '.';
    return syllables;
}

// -- The sound of a voice

// A buzz through three resonances, which open from closed lips to the vowel.
class Throat final : public Instrument {
public:
    explicit Throat(float size) : size(size) {}

private:
    using Formants = std::array<float, 3>;   // in Hz
    static constexpr Formants CLOSED{260, 1250, 2400}, GAINS{1, 0.7f, 0.3f}, WIDTHS{130, 170, 260};
    static constexpr Formants OPEN[] = {{730, 1150, 2500}, {520, 1800, 2500}, {330, 2150, 2900},
                                        {500, 880, 2450},  {340, 900, 2300},  {400, 1900, 2600}};
    // Rows of OPEN follow the order of the letters in VOWELS.
    static_assert(std::size(OPEN) == VOWELS.size());

    void ReadOwn(const engine::DataNode& line) override {
        if (line.Key() == "breath") breath = float(line.Number(1, 0.05));
        else if (line.Key() == "metal") metalRate = float(line.Number(1, 70)), metalDepth = float(line.Number(2, 0.4));
        else Instrument::ReadOwn(line);
    }

    // A sawtooth whose edge is rounded over two samples, so that it has no false tones.
    static float Buzz(float phase, float step) {
        // The corrections bring both sides of the jump to 0: -1 + 1 at phase 0, and 1 - 1 as the
        // phase nears 1.
        float value = 2 * phase - 1;
        if (phase < step) value += (1 - phase / step) * (1 - phase / step);
        if (phase > 1 - step) value -= (1 + (phase - 1) / step) * (1 + (phase - 1) / step);
        return value;
    }

    void Sound(const Note& note, Stereo& tone) override {
        // The hiss bit must go first, since 65536 % 6 is 4 and would shift the vowel. Seed 65536 +
        // 62 gives 62, then vowel 2.
        const Formants& vowel = OPEN[note.seed % HISS % std::size(OPEN)];
        Noise noise(note.seed);
        std::array<Filter<float>, 3> mouth;
        Filter<float> teeth;
        const Filter<float>::Tuning hiss(4200, 0.8f);
        float phase = 0, metalPhase = 0;
        for (size_t start = 0; start < tone.Size(); start += BLOCK) {
            float time = float(start) / RATE;
            // Opens within 0.05 seconds and is shut 0.03 seconds after the note's length, having
            // begun to close 0.05 seconds before it.
            float open = std::clamp(std::min(time / 0.05f, (float(note.length) + 0.03f - time) / 0.08f), 0.f, 1.f);
            float step = Frequency(note.pitch + 0.9f * std::exp(-time / 0.07f)) / RATE;
            float hissing = note.seed & HISS ? 0.1f * std::exp(-time / 0.02f) : 0;
            auto tuning = [&](size_t i) {
                // A larger throat lowers all three resonances; MakeThroat keeps the size away from
                // zero.
                float frequency = std::lerp(CLOSED[i], vowel[i], open) / size;
                return Filter<float>::Tuning(frequency, WIDTHS[i] / frequency);
            };
            const std::array tunings{tuning(0), tuning(1), tuning(2)};
            for (size_t i = start; i < std::min(start + BLOCK, tone.Size()); ++i) {
                float air = noise.Next(), source = Buzz(phase, step) + breath * air, voice = 0;
                for (size_t f = 0; f < mouth.size(); ++f)
                    voice += mouth[f].Run(source, tunings[f]).band * tunings[f].damping * GAINS[f];
                // With depth 0, as when no metal line is read, the voice passes unchanged.
                voice *= 1 - metalDepth * (0.5f + 0.5f * Sine(metalPhase));
                tone.left[i] = tone.right[i] = voice + hissing * teeth.Run(air, hiss).band;
                phase = std::fmod(phase + step, 1.f);
                metalPhase = std::fmod(metalPhase + metalRate / RATE, 1.f);
            }
        }
    }

    float size, breath = 0.03f, metalRate = 0, metalDepth = 0;
};

}   // namespace

std::unique_ptr<Instrument> MakeThroat(const engine::DataNode& line) {
    return std::make_unique<Throat>(std::clamp(float(line.Number(1, 1)), 0.5f, 2.f));
}

std::vector<Note> Murmur(std::string_view text, float pitch, float pace) {
    std::vector<Note> notes;
    // Seeded by the text's length, so the same text is murmured the same way each time.
    Noise dice(text.size());
    double time = 0;
    float height = 2;   // in semitones: each sentence begins high
    for (const Syllable& syllable : SyllablesOf(text)) {
        double length = (syllable.end ? 0.32 : syllable.isStressed ? 0.2 : 0.145) * (1 + 0.12 * dice.Next());
        float turn = syllable.end == '?' ? 5 : syllable.end == '!' ? 2 : syllable.end ? -2.5f : 0;
        // A note fills 85% of its syllable's time, which leaves a small gap before the next. The
        // count of notes in the seed varies the noise between syllables of one vowel; being
        // multiplied by 6, it leaves the vowel readable.
        notes.push_back(
            {.start = time / pace,
             .length = length * 0.85 / pace,
             .pitch = pitch + height + turn + (syllable.isStressed && !syllable.end ? 1.5f : 0) + 0.6f * dice.Next(),
             .strength = syllable.isStressed ? 0.72f : 0.6f,
             .seed = uint32_t(syllable.vowel + notes.size() % 1000 * VOWELS.size()) | (syllable.hisses ? HISS : 0)});
        time += length + syllable.pause;
        // Each syllable goes 16% of the way to -1.5: from 2 to 1.44, then to about 0.97.
        height = syllable.end ? 2 : std::lerp(height, -1.5f, 0.16f);
    }
    return notes;
}

}   // namespace synth
