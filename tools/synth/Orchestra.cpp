#include "synth/Orchestra.h"

#include "synth/Loudness.h"

namespace synth {

namespace {

constexpr float CEILING = 0.85f;   // what the file format adds must still fit
constexpr double FADING = 8;       // seconds that the longest sound goes on after its last note

// Turns the few moments down that are too loud, beginning a little before them.
void Limit(Stereo& sound) {
    std::vector<float> gains(sound.Size());
    float gain = 1;
    for (size_t i = sound.Size(); i-- > 0;) {
        float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        gain = std::min(1 - (1 - gain) * 0.99f, peak > CEILING ? CEILING / peak : 1);
        gains[i] = gain;
    }
    gain = 1;
    for (size_t i = 0; i < sound.Size(); ++i) {
        gain = std::min(1 - (1 - gain) * 0.9997f, gains[i]);
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

// Removes what no ear hears but every loudspeaker feels, and lets in as much air at the top as makes all music about as
// bright: one piece follows another.
void Clean(Stereo& sound) {
    constexpr float BRIGHTNESS = -22;   // dB of what is high beside all
    Filter<Two> rumble, air;
    Filter<Two>::Tuning low(28), high(3000);
    size_t size = sound.Size();
    double all = 1e-9, above = 1e-9;
    auto run = [&](size_t i) {
        Two clean = rumble.Run(Two{sound.left[i], sound.right[i]}, low).high, bright = air.Run(clean, high).high;
        all += clean[0] * clean[0] + clean[1] * clean[1];
        above += bright[0] * bright[0] + bright[1] * bright[1];
        return std::pair(clean, bright);
    };
    // What goes round has no beginning: the filters come from its end.
    for (size_t i = 0; i < size; ++i) run(i);
    float more = std::clamp(Decibels(BRIGHTNESS) * float(std::sqrt(all / above)), 0.7f, 1.8f) - 1;
    for (size_t i = 0; i < size; ++i) {
        auto [clean, bright] = run(i);
        clean += more * bright;
        sound.left[i] = clean[0];
        sound.right[i] = clean[1];
    }
}

// Rides the volume slowly, as a hand would: what is soft comes half the way up, what is loud half the way down. Nobody
// shall reach for the knob while the game runs in the background.
void Level(Stereo& sound, float loudness) {
    constexpr size_t STEP = RATE / 10;
    std::vector<float> gains = LoudnessAround(sound, 8);
    for (float& value : gains) value = Decibels(std::clamp((loudness - value) / 2, -6.0f, 6.0f));
    for (size_t i = 0; i < sound.Size(); ++i) {
        size_t step = i / STEP;
        float from = gains[step % gains.size()], to = gains[(step + 1) % gains.size()];
        float gain = from + float(i % STEP) / STEP * (to - from);
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

// Makes all instruments equally loud.
float OwnGain(Instrument& instrument) {
    Stereo sample(3 * RATE);
    Note note;
    note.length = 1.5;
    note.pitch = instrument.Home();
    instrument.Play(note, false, sample);
    return Decibels(-24 - LoudestMoment(sample, 0.4f));
}

}   // namespace

std::unique_ptr<Instrument> Orchestra::Hire(const std::string& name) const {
    auto row = rows.find(name);
    return row == rows.end() ? nullptr : Instrument::Read(*row->second);
}

Stereo Orchestra::Perform(const Piece& piece) const {
    auto frames = size_t((piece.length + (piece.isRound ? 0 : FADING)) * RATE);
    Stereo sum(frames), toRoom(frames);
    for (const Line& line : piece.lines) {
        // Instruments go after their line: some take much room.
        std::unique_ptr<Instrument> instrument = Hire(line.instrument);
        if (!instrument || line.notes.empty()) continue;
        Stereo sound(frames);
        for (const Note& note : line.notes) instrument->Play(note, piece.isRound, sound);
        // Whatever it plays, and however often: while it can be heard, it is as loud as its level says.
        float gain = line.level ? Decibels(*line.level - 20 - Loudness(sound)) : OwnGain(*instrument);
        sum.Add(sound, gain);
        toRoom.Add(sound, gain * instrument->ToRoom());
    }
    AddRoom(piece.space, toRoom, piece.isRound, sum);
    return sum;
}

Stereo Orchestra::Play(const Piece& piece, float loudness) const {
    Stereo sound = Perform(piece);
    Clean(sound);
    Level(sound, Loudness(sound));
    // Turning down the peaks makes it a little softer, so it takes two goes.
    for (int i = 0; i < 2; ++i) {
        sound.Scale(Decibels(loudness - Loudness(sound)));
        Limit(sound);
    }
    return sound;
}

Stereo Orchestra::PlaySound(const Piece& piece, float loudness) const {
    Stereo sound = Perform(piece);
    sound.Scale(Decibels(loudness - LoudestMoment(sound, 0.2f)));
    Limit(sound);
    if (piece.isRound) return sound;
    size_t end = sound.Size();
    while (end > 1 && std::max(std::abs(sound.left[end - 1]), std::abs(sound.right[end - 1])) < 0.0005f) --end;
    sound.Resize(end);
    size_t fade = std::min<size_t>(end, RATE / 50);
    for (size_t i = 0; i < fade; ++i) {
        float gain = float(i) / float(fade);
        sound.left[end - 1 - i] *= gain;
        sound.right[end - 1 - i] *= gain;
    }
    return sound;
}

}   // namespace synth
