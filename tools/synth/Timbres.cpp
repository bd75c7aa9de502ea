#include "synth/Timbres.h"

#include "synth/Voice.h"

#include <complex>

#include "engine/sound/Fourier.h"

namespace synth {

using engine::DataNode;

bool Overtones::Read(const DataNode& line) {
    if (line.Key() == "harmonics") {
        count = line.Int(1, 16);
        fall = float(line.Number(2, 1));
    } else if (line.Key() == "even") {
        even = float(line.Number(1, 1));
    } else if (line.Key() == "formant") {
        formants.push_back({float(line.Number(1)), float(line.Number(2, 1)), float(line.Number(3, 0.3))});
    } else {
        return false;
    }
    return true;
}

float Overtones::Level(int number, float frequency) const {
    float level = std::pow(float(number), -fall) * (number % 2 == 0 ? even : 1);
    float body = 1;
    for (const Formant& formant : formants) {
        float distance = std::log2(float(number) * frequency / formant.frequency) / formant.width;
        body += formant.gain * std::exp(-distance * distance);
    }
    return level * body;
}

namespace {

// Very many voices at once: around each overtone lies a little hill of frequencies with phases that nobody has
// arranged. One long table for a pitch holds seconds of it, goes round without a seam, and has a left and a right side.
class Pad : public Instrument {
public:
    explicit Pad(const DataNode& line) : cents(float(line.Number(1, 25))) {}

protected:
    void ReadOwn(const DataNode& line) override {
        if (!overtones.Read(line)) Instrument::ReadOwn(line);
    }

    void Sound(const Note& note, Stereo& tone) override {
        // Long notes go through the table more than once, each time with another mixture of two places in it: nobody
        // shall hear it come round.
        constexpr float ROUND = 7.3f;   // seconds; never as long as the table
        const Stereo& table = TableOf(note.pitch);
        size_t first = size_t(note.seed) * 7919 % SIZE, second = (first + SIZE / 3) % SIZE;
        float phase = 0, a = 0, b = 1;
        for (size_t start = 0; start < tone.Size(); start += BLOCK) {
            phase += BLOCK / (ROUND * RATE);
            phase -= std::floor(phase);
            float stepA = (Sine(phase) - a) / BLOCK, stepB = (Cosine(phase) - b) / BLOCK;
            for (size_t i = start, end = std::min(start + BLOCK, tone.Size()); i < end; ++i) {
                a += stepA;
                b += stepB;
                tone.left[i] = a * table.left[first] + b * table.left[second];
                tone.right[i] = a * table.right[first] + b * table.right[second];
                first = (first + 1) % SIZE;
                second = (second + 1) % SIZE;
            }
        }
    }

private:
    static constexpr size_t SIZE = 1 << 18;

    const Stereo& TableOf(float pitch) {
        Stereo& table = tables[int(std::lround(pitch * 16))];
        if (table.Size() > 0) return table;
        table.Resize(SIZE);
        float frequency = Frequency(pitch), bin = float(RATE) / SIZE;
        std::vector<float> levels(SIZE / 2);
        for (int i = 1; i <= overtones.Count(frequency); ++i) {
            float middle = float(i) * frequency / bin;
            float spread = std::max(0.7f, middle * (Semitones(cents / 100) - 1) / 2);
            float level = overtones.Level(i, frequency) / std::sqrt(spread);
            for (auto k = int(middle - 3 * spread); k <= int(middle + 3 * spread) + 1; ++k) {
                float distance = (float(k) - middle) / spread;
                if (k > 0 && k < int(SIZE / 2)) levels[size_t(k)] += level * std::exp(-distance * distance);
            }
        }
        // The two halves of the frequencies are independent, and so are the real and the imaginary side then.
        std::vector<std::complex<float>> values(SIZE);
        Noise noise(uint64_t(pitch * 16) + 1);
        for (size_t k = 1; k < SIZE / 2; ++k) {
            for (size_t place : {k, SIZE - k}) {
                float phase = noise.Unit() * 0.999f;
                values[place] = levels[k] * std::complex<float>(Sine(phase), Cosine(phase));
            }
        }
        engine::FourierTransform(values);
        float power = 0;
        for (float level : levels) power += level * level;
        float gain = 0.2f / std::sqrt(power);
        for (size_t i = 0; i < SIZE; ++i) {
            // The two sides share some of their sound, or there would be a hole in the middle.
            table.left[i] = gain * (values[i].real() + 0.3f * values[i].imag());
            table.right[i] = gain * (values[i].imag() + 0.3f * values[i].real());
        }
        return table;
    }

    float cents;
    Overtones overtones;
    std::map<int, Stereo> tables;   // by pitch
};

// One wave, played by a few voices that drift against each other:
//
//     vibrato 5 12 0.6       # times a second, cents, seconds until it begins
//     glide -2 0.1           # begins 2 semitones below, and arrives within 0.1 s
//     breath 0.2 2           # air around the note; its colour as a multiple of the pitch
class Wave : public Instrument {
public:
    explicit Wave(const DataNode& line) : voices(std::clamp(line.Int(1, 1), 1, 9)), cents(float(line.Number(2, 5))) {}

protected:
    void ReadOwn(const DataNode& line) override {
        if (line.Key() == "vibrato") {
            vibratoRate = float(line.Number(1, 5));
            vibratoCents = float(line.Number(2, 10));
            vibratoDelay = float(line.Number(3, 0.5));
        } else if (line.Key() == "glide") {
            glide = float(line.Number(1));
            glideTime = float(line.Number(2, 0.1));
        } else if (line.Key() == "breath") {
            breath = float(line.Number(1));
            breathColour = float(line.Number(2, 2));
        } else if (!overtones.Read(line)) {
            Instrument::ReadOwn(line);
        }
    }

    void Sound(const Note& note, Stereo& tone) override {
        const std::vector<float>& table = TableOf(note.pitch);
        Noise dice(note.seed);
        auto sideOf = [&](int voice) { return voices == 1 ? 0 : 2 * float(voice) / float(voices - 1) - 1; };
        // The voice in the middle leads, or the voices would cancel each other out now and then.
        auto shareOf = [&](int voice) { return 1 - 0.65f * std::abs(sideOf(voice)); };
        float power = 0;
        for (int voice = 0; voice < voices; ++voice) power += shareOf(voice) * shareOf(voice);
        for (int voice = 0; voice < voices; ++voice) {
            float side = sideOf(voice), gain = 0.25f * shareOf(voice) / std::sqrt(power);
            float left = gain * std::sqrt(1 - 0.7f * side), right = gain * std::sqrt(1 + 0.7f * side);
            float drift = dice.Unit(), driftRate = 0.1f + 0.2f * dice.Unit(), vibrato = 0.1f * dice.Unit();
            auto phase = voices == 1 ? 0u : uint32_t(dice.Unit() * 4e9f);
            for (size_t start = 0; start < tone.Size(); start += BLOCK) {
                float time = float(start) / RATE;
                float shaking = std::clamp((time - vibratoDelay) / 0.8f, 0.0f, 1.0f);
                float bent = cents * (side + 0.5f * Sine(drift)) + shaking * vibratoCents * Sine(vibrato);
                float pitch = note.pitch + bent / 100 + glide * std::exp(-4 * time / glideTime);
                Turn(drift, driftRate);
                Turn(vibrato, vibratoRate);
                auto step = uint32_t(Frequency(pitch) / RATE * 4294967296.0f);
                for (size_t i = start, end = std::min(start + BLOCK, tone.Size()); i < end; ++i) {
                    size_t at = phase >> SHIFT;
                    float part = float(phase & ((1u << SHIFT) - 1)) * (1.0f / (1 << SHIFT));
                    float value = table[at] + part * (table[at + 1] - table[at]);
                    tone.left[i] += left * value;
                    tone.right[i] += right * value;
                    phase += step;
                }
            }
        }
        if (breath > 0) Breathe(note, tone);
    }

private:
    static constexpr int SHIFT = 21;   // 2048 samples a turn

    static void Turn(float& phase, float rate) {
        phase += rate * BLOCK / RATE;
        phase -= std::floor(phase);
    }

    void Breathe(const Note& note, Stereo& tone) const {
        Noise air(note.seed + 5);
        Filter<float> filter;
        Filter<float>::Tuning tuning(Frequency(note.pitch) * breathColour, 0.35f);
        for (size_t i = 0; i < tone.Size(); ++i) {
            float value = breath * filter.Run(air.Next(), tuning).band;
            tone.left[i] += value;
            tone.right[i] += value;
        }
    }

    const std::vector<float>& TableOf(float pitch) {
        std::vector<float>& table = tables[int(std::lround(pitch))];
        if (!table.empty()) return table;
        constexpr size_t SIZE = 1 << (32 - SHIFT);
        table.resize(SIZE + 1);
        float frequency = Frequency(pitch), power = 0;
        for (int i = 1; i <= overtones.Count(frequency); ++i) {
            float level = overtones.Level(i, frequency);
            power += level * level;
            for (size_t k = 0; k < SIZE; ++k) table[k] += level * Sine(float(k * size_t(i) % SIZE) / SIZE);
        }
        for (float& value : table) value /= std::sqrt(power);
        table[SIZE] = table[0];
        return table;
    }

    int voices;
    float cents, vibratoRate = 5, vibratoCents = 0, vibratoDelay = 0.5f, glide = 0, glideTime = 0.1f;
    float breath = 0, breathColour = 2;
    Overtones overtones;
    std::map<int, std::vector<float>> tables;   // by pitch
};

// What rings after a blow: a sum of vibrations that each fade in their own time.
//
//     partial 2.76 0.5 1.2   # frequency and level as parts of the first one, seconds until it is gone
//     ring 6 0.3             # without partials: overtones that last 6 s, each one shorter
//     stretch 0.0004         # how much stiff strings raise their overtones
//     shorter 0.5            # octaves by which each octave up is shorter
//     twin 3                 # a second string, 3 cents away: it beats slowly
//     knock 0.3 1500 0.02    # the blow itself: level, cutoff, seconds
//     bend 12 0.05           # begins 12 semitones above and falls within 0.05 s
//     damped                 # ends with its note
class Struck : public Instrument {
protected:
    void ReadOwn(const DataNode& line) override {
        auto number = [&](size_t index, double missing) { return float(line.Number(index, missing)); };
        if (line.Key() == "partial") {
            partials.push_back({number(1, 1), number(2, 1), number(3, 1)});
        } else if (line.Key() == "ring") {
            ring = number(1, 4);
            fading = number(2, 0.3);
        } else if (line.Key() == "stretch") {
            stretch = number(1, 0);
        } else if (line.Key() == "shorter") {
            shorter = number(1, 0.5);
        } else if (line.Key() == "twin") {
            twin = number(1, 2);
        } else if (line.Key() == "knock") {
            knock = number(1, 0.3);
            knockColour = number(2, 1500);
            knockTime = number(3, 0.02);
        } else if (line.Key() == "bend") {
            bend = number(1, 12);
            bendTime = number(2, 0.05);
        } else if (line.Key() == "damped") {
            isDamped = true;
        } else if (!overtones.Read(line)) {
            Instrument::ReadOwn(line);
        }
    }

    double Ring(const Note& note) const override {
        float longest = 0.05f;
        for (const Partial& partial : PartialsOf(note)) longest = std::max(longest, partial.seconds);
        return isDamped ? std::min<double>(longest, note.length + release) : longest;
    }
    bool EndsWithNote() const override { return isDamped; }

    void Sound(const Note& note, Stereo& tone) override {
        std::vector<Partial> rung = PartialsOf(note);
        Noise dice(note.seed + 3);
        // Four vibrations are turned at once.
        struct Group {
            Four x{}, y{}, cosine{}, sine{}, left{}, right{};
        };
        std::vector<Group> groups((rung.size() + 3) / 4);
        float power = 0;
        for (size_t i = 0; i < rung.size(); ++i) {
            Group& group = groups[i / 4];
            power += rung[i].level * rung[i].level;
            // Begun together, many overtones would add up to a pulse, and click.
            float phase = 0.999f * dice.Unit();
            group.x[i % 4] = rung[i].level * Sine(phase);
            group.y[i % 4] = rung[i].level * Cosine(phase);
            float side = 0.35f * dice.Next();
            group.left[i % 4] = 1 - side;
            group.right[i % 4] = 1 + side;
        }
        float gain = 0.25f / std::sqrt(power);
        for (size_t start = 0; start < tone.Size(); start += BLOCK) {
            if (start == 0 || bend != 0) {
                float time = float(start) / RATE;
                float frequency = Frequency(note.pitch + bend * std::exp(-4 * time / bendTime));
                for (size_t i = 0; i < rung.size(); ++i) {
                    float angle = std::min(0.49f, rung[i].ratio * frequency / RATE);
                    float keep = std::exp(-6.9f / (rung[i].seconds * RATE));
                    groups[i / 4].cosine[i % 4] = keep * std::cos(6.2831853f * angle);
                    groups[i / 4].sine[i % 4] = keep * std::sin(6.2831853f * angle);
                }
            }
            for (size_t i = start, end = std::min(start + BLOCK, tone.Size()); i < end; ++i) {
                Four left{}, right{};
                for (Group& group : groups) {
                    Four x = group.x * group.cosine + group.y * group.sine;
                    group.y = group.y * group.cosine - group.x * group.sine;
                    group.x = x;
                    left += x * group.left;
                    right += x * group.right;
                }
                tone.left[i] = gain * (left[0] + left[1] + left[2] + left[3]);
                tone.right[i] = gain * (right[0] + right[1] + right[2] + right[3]);
            }
        }
        if (knock > 0) Knock(note, tone);
    }

private:
    using Four = float __attribute__((vector_size(16)));
    struct Partial {
        float ratio, level, seconds;
    };

    std::vector<Partial> PartialsOf(const Note& note) const {
        std::vector<Partial> found = partials;
        float frequency = Frequency(note.pitch);
        if (found.empty()) {
            for (int i = 1; i <= overtones.Count(frequency); ++i) {
                float ratio = float(i) * std::sqrt(1 + stretch * float(i * i));
                found.push_back({ratio, overtones.Level(i, frequency), ring / (1 + fading * float(i - 1))});
            }
        }
        float shortening = std::exp2(-shorter * (note.pitch - 60) / 12);
        for (Partial& partial : found) {
            partial.seconds = std::clamp(partial.seconds * shortening, 0.02f, 12.0f);
            // A soft blow wakes fewer overtones.
            partial.level *= std::exp(-1.2f * (0.8f - note.strength) * std::log2(std::max(1.0f, partial.ratio)));
        }
        std::erase_if(found, [&](const Partial& partial) { return partial.ratio * frequency > 0.45f * RATE; });
        if (twin == 0) return found;
        for (size_t i = 0, count = found.size(); i < count; ++i)
            found.push_back({found[i].ratio * Semitones(twin / 100), 0.7f * found[i].level, found[i].seconds});
        return found;
    }

    void Knock(const Note& note, Stereo& tone) const {
        Noise noise(note.seed + 11);
        Filter<float> filter;
        Filter<float>::Tuning tuning(knockColour * (0.5f + note.strength), 1);
        float level = knock;
        float fade = std::exp(-5 / (knockTime * RATE));
        for (size_t i = 0; i < tone.Size() && level > 1e-4f; ++i) {
            float value = level * filter.Run(noise.Next(), tuning).low;
            // The blow begins softly, too.
            value *= std::min(1.0f, float(i) / 48);
            tone.left[i] += value;
            tone.right[i] += value;
            level *= fade;
        }
    }

    std::vector<Partial> partials;
    Overtones overtones;
    float ring = 4, fading = 0.3f, stretch = 0, shorter = 0.5f, twin = 0;
    float knock = 0, knockColour = 1500, knockTime = 0.02f, bend = 0, bendTime = 0.05f;
    bool isDamped = false;
};

// A string: what was plucked runs round, and loses a little of its edge each time.
//
//     at 0.2                 # where it is plucked; near the end is thinner
//     damped                 # ends with its note
class Pluck : public Instrument {
public:
    explicit Pluck(const DataNode& line) : ring(float(line.Number(1, 4))), brightness(float(line.Number(2, 0.5))) {}

protected:
    void ReadOwn(const DataNode& line) override {
        if (line.Key() == "at") {
            place = float(line.Number(1, 0.2));
        } else if (line.Key() == "damped") {
            isDamped = true;
        } else {
            Instrument::ReadOwn(line);
        }
    }

    double Ring(const Note& note) const override {
        double natural = SecondsOf(note);
        return isDamped ? std::min(natural, note.length + release) : natural;
    }
    bool EndsWithNote() const override { return isDamped; }

    void Sound(const Note& note, Stereo& tone) override {
        float period = float(RATE) / Frequency(note.pitch);
        float dull = 0.5f - 0.45f * std::clamp(brightness + 0.5f * (note.strength - 0.7f), 0.0f, 1.0f);
        float rest = period - dull;
        auto length = size_t(rest - 0.2f);
        float part = rest - float(length), allPass = (1 - part) / (1 + part);
        float keep = std::pow(10.0f, -3 * period / (SecondsOf(note) * RATE));

        // The string as the finger leaves it: a bow with its tip where it was plucked, and a little roughness.
        std::vector<float> string(length);
        Noise noise(note.seed + 17);
        float smooth = 0, mean = 0;
        for (size_t i = 0; i < length; ++i) {
            float x = float(i) / float(length);
            float bow = x < place ? x / place : (1 - x) / (1 - place);
            smooth += 0.4f * (noise.Next() - smooth);
            string[i] = bow + 0.25f * smooth;
            mean += string[i] / float(length);
        }
        for (float& value : string) value = 0.9f * (value - mean);

        size_t at = 0;
        float lastOut = 0, lastIn = 0, lastPassed = 0;
        for (size_t i = 0; i < tone.Size(); ++i) {
            float out = string[at];
            tone.left[i] = tone.right[i] = out;
            float damped = keep * ((1 - dull) * out + dull * lastOut);
            lastOut = out;
            float passed = allPass * (damped - lastPassed) + lastIn;   // the part of a sample that the length lacks
            lastIn = damped;
            lastPassed = passed;
            string[at] = passed;
            at = at + 1 == length ? 0 : at + 1;
        }
    }

private:
    float SecondsOf(const Note& note) const {
        return std::clamp(ring * std::exp2(-(note.pitch - 60) / 24), 0.1f, 10.0f);
    }

    float ring, brightness, place = 0.2f;
    bool isDamped = false;
};

// Air, water and fire, once a filter has coloured them.
//
//     grains 20 0.01         # instead of a steady flow: so many small bursts a second, and how long each lasts
class Rush : public Instrument {
protected:
    void ReadOwn(const DataNode& line) override {
        if (line.Key() != "grains") return Instrument::ReadOwn(line);
        grains = float(line.Number(1, 20));
        grainTime = float(line.Number(2, 0.01));
    }

    void Sound(const Note& note, Stereo& tone) override {
        Noise noise(note.seed + 23);
        float level = grains == 0, left = 1, right = 1, fade = grains == 0 ? 1 : std::exp(-5 / (grainTime * RATE));
        for (size_t i = 0; i < tone.Size(); ++i) {
            if (grains > 0 && noise.Unit() < grains / RATE) {
                level = 0.3f + noise.Unit();
                left = 0.4f + noise.Unit();
                right = 1.8f - left;
            }
            tone.left[i] = 0.3f * level * left * noise.Next();
            tone.right[i] = 0.3f * level * right * noise.Next();
            level *= fade;
        }
    }

private:
    float grains = 0, grainTime = 0.01f;
};

}   // namespace

std::unique_ptr<Instrument> MakeTimbre(const DataNode& line) {
    if (line.Key() == "pad") return std::make_unique<Pad>(line);
    if (line.Key() == "wave") return std::make_unique<Wave>(line);
    if (line.Key() == "struck") return std::make_unique<Struck>();
    if (line.Key() == "pluck") return std::make_unique<Pluck>(line);
    if (line.Key() == "noise") return std::make_unique<Rush>();
    if (line.Key() == "throat") return MakeThroat(line);
    return nullptr;
}

}   // namespace synth
