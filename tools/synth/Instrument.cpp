/*
 * Reads a timbre from its rows and mixes its notes into a piece. The first line decides the
 * derived class, the others set what all timbres have in common or go to that class. For each note
 * the derived class fills a buffer, which is then filtered, shaped in loudness and added to the
 * sum at its place. The buffer belongs to the instrument and is used again, so one instrument can
 * play only one note at a time.
 */
#include "synth/Instrument.h"

#include "synth/Timbres.h"

namespace synth {

namespace {

void Add(const Stereo& tone, float left, float right, int64_t at, bool isRound, Stereo& sum) {
    auto size = int64_t(sum.Size());
    // A start before 0 counts from the end when the music goes round. Otherwise the whole tone is
    // moved to the beginning, not cut.
    if (at < 0) at = isRound ? at + size : 0;
    for (int64_t done = 0, count = int64_t(tone.Size()); done < count;) {
        if (at >= size) {
            if (!isRound) return;
            at %= size;
        }
        // Adds up to the end of the sum, then goes on at its beginning. With a sum of 100 frames,
        // a tone of 30 at 90 puts 10 at the end and 20 at the start; a longer tone may go round
        // several times.
        int64_t run = std::min(count - done, size - at);
        for (int64_t i = 0; i < run; ++i) {
            sum.left[size_t(at + i)] += left * tone.left[size_t(done + i)];
            sum.right[size_t(at + i)] += right * tone.right[size_t(done + i)];
        }
        done += run;
        at += run;
    }
}

}   // namespace

std::unique_ptr<Instrument> Instrument::Read(const engine::DataNode& row) {
    std::unique_ptr<Instrument> made;
    for (const engine::DataNode& line : row.Children()) {
        if (!made) {
            made = MakeTimbre(line);
            if (!made) line.Report("an instrument begins with what vibrates");
            if (!made) return nullptr;
        } else {
            made->ReadLine(line);
        }
    }
    return made;
}

void Instrument::ReadLine(const engine::DataNode& line) {
    auto number = [&](size_t index, double missing) { return float(line.Number(index, missing)); };
    const std::string& key = line.Key();
    if (key == "low" || key == "band" || key == "high") {
        passes = key == "low" ? Passes::Low : key == "band" ? Passes::Band : Passes::High;
        cutoff = number(1, 1000);
        follow = number(2, 0);
    } else if (key == "opens") {
        opening = number(1, 1);
        openingTime = number(2, 1);
    } else if (key == "sways") {
        sway = number(1, 1);
        swayRate = number(2, 0.1);
    } else if (key == "peak") {
        // A peak of 0 gives 1.4, 0.5 gives 0.7. The clamp keeps the damping above 0.
        damping = 1.4f * (1 - std::clamp(number(1, 0), 0.0f, 0.98f));
    } else if (key == "envelope") {
        attack = number(1, 0.005);
        decay = number(2, 0);
        sustain = number(3, 1);
        release = number(4, 0.1);
    } else if (key == "tremolo") {
        tremoloRate = number(1, 4);
        tremoloDepth = number(2, 0.2);
    } else if (key == "swell") {
        swell = number(1, 0.4);
    } else if (key == "level") {
        level = Decibels(number(1, 0));
    } else if (key == "room") {
        toRoom = number(1, 0.3);
    } else if (key == "wide") {
        width = number(1, 0.5);
    } else if (key == "home") {
        home = number(1, 60);
    } else {
        // The names above are taken first, so a derived class can't give them a meaning of its
        // own.
        ReadOwn(line);
    }
}

void Instrument::Play(const Note& note, bool isRound, Stereo& sum) {
    auto frames = size_t(Ring(note) * RATE);
    tone.left.assign(frames, 0);
    tone.right.assign(frames, 0);
    Sound(note, tone);
    if (passes != Passes::All) Colour(note, tone);
    // Comes after the filter, so that whatever the filter lets ring on is faded out as well.
    Shape(note, tone);
    float pan = std::clamp(note.pan + width * (note.pitch - 64) / 24, -1.0f, 1.0f);
    // Both sides together are as loud wherever the note stands.
    float gain = level * note.strength * note.strength;
    // The strength is squared: 0.5 plays at a quarter of the level, not at half.
    Add(tone, gain * std::sqrt(1 - pan), gain * std::sqrt(1 + pan), std::llround(note.start * RATE), isRound, sum);
}

float Instrument::Swollen(const Note& note, double time) const {
    constexpr double LONG = 1.6;   // seconds
    double part = std::min(time / note.length, 1.0), whole = std::min(note.length / LONG, 1.0);
    // A parabola that is 0 at both ends of the note and 1 in its middle. With a swell of 0.4, a
    // note of 0.8 s reaches 1.2 and one of 1.6 s or more 1.4. After the note it stays at 1. It
    // drives both the loudness and the cutoff.
    return 1 + swell * float(whole * 4 * part * (1 - part));
}

// Lets the note begin, fade and end.
void Instrument::Shape(const Note& note, Stereo& tone) const {
    // What rings by itself is only kept from stopping abruptly.
    double fading = EndsWithNote() ? release : 0.05;
    // For a tone that rings by itself, the fade is placed so that it reaches 0 just where the
    // buffer ends.
    double end = EndsWithNote() ? note.length : double(tone.Size()) / RATE - fading;
    auto at = [&](double time) {
        double value = 1;
        if (time < attack) {
            double part = time / attack;
            // Rises without a corner at either end; half way through the attack it is 0.5.
            value = part * part * (3 - 2 * part);
        } else if (decay > 0) {
            // After the decay time about 5% of the way to the sustain level is left. Without a
            // decay the level stays at 1, whatever the sustain.
            value = sustain + (1 - sustain) * std::exp(-3 * (time - attack) / decay);
        }
        double left = 1 - (time - end) / fading;
        // The fade multiplies what attack and decay give, so a note that ends during its attack
        // doesn't jump. Half way through the fade, an eighth is left.
        if (left < 1) value *= left > 0 ? left * left * left : 0;
        return float(value) * Swollen(note, time);
    };
    float gain = at(0), phase = float(note.seed % 97) / 97;
    for (size_t start = 0; start < tone.Size(); start += BLOCK) {
        size_t end = std::min(start + BLOCK, tone.Size());
        // The curve is computed only at the ends of blocks, with a straight line between them,
        // which avoids both its cost for each sample and audible steps.
        float next = at(double(end) / RATE), step = (next - gain) / float(end - start);
        float wave = tremoloDepth > 0 ? 0.5f * tremoloDepth * Sine(phase) : 0;
        phase += tremoloRate * BLOCK / RATE;
        phase -= std::floor(phase);
        for (size_t i = start; i < end; ++i) {
            gain += step;
            // The wave has opposite signs on the two sides, so the sound wanders between them. At
            // a depth of 0.4, when Sine gives 1, the left has 1 and the right 0.6.
            tone.left[i] *= gain * (1 - 0.5f * tremoloDepth + wave);
            tone.right[i] *= gain * (1 - 0.5f * tremoloDepth - wave);
        }
        // Drops the rounding errors of the many small steps.
        gain = next;
    }
}

void Instrument::Colour(const Note& note, Stereo& tone) const {
    // A strength of 0.7 leaves the cutoff as written; 1 raises it about 1.5 times, 0.2 halves it.
    float base = cutoff * Semitones(follow * (note.pitch - 60)) * std::exp2(2 * (note.strength - 0.7f));
    float phase = float(note.seed % 89) / 89;
    Filter<Two> filter;
    for (size_t start = 0; start < tone.Size(); start += BLOCK) {
        float time = float(start) / RATE;
        // Starts at 1 and nears the written factor: for "opens 0.4 1.5" it is about 0.42 after 1.5
        // s.
        float opened = std::pow(opening, 1 - std::exp(-3 * time / openingTime));
        float swayed = std::pow(sway, Sine(phase));
        phase += swayRate * BLOCK / RATE;
        phase -= std::floor(phase);
        // The tuning changes once a block, but the filter lives on from block to block; a new one
        // each time would click.
        Filter<Two>::Tuning tuning(base * opened * swayed * Swollen(note, time), damping);
        for (size_t i = start, end = std::min(start + BLOCK, tone.Size()); i < end; ++i) {
            auto [low, band, high] = filter.Run(Two{tone.left[i], tone.right[i]}, tuning);
            Two passed = passes == Passes::Low ? low : passes == Passes::Band ? band : high;
            tone.left[i] = passed[0];
            tone.right[i] = passed[1];
        }
    }
}

}   // namespace synth
