#include "synth/Orchestra.h"

#include "synth/Loudness.h"

namespace synth {

namespace {

constexpr float CEILING = 0.85f;   // what the file format adds must still fit
constexpr double FADING = 8;       // seconds that the longest sound goes on after its last note

// Turns the few moments down that are too loud, beginning a little before them.
void Limit(Stereo& sound) {
    constexpr size_t STRETCH = 8192, BEFORE = 2048;
    std::array<float, STRETCH + BEFORE> gains;
    auto peakAt = [&](size_t i) { return std::max(std::abs(sound.left[i]), std::abs(sound.right[i])); };
    float gain = 1;
    for (size_t start = 0; start < sound.Size(); start += STRETCH) {
        size_t end = std::min(start + STRETCH, sound.Size()), ahead = std::min(end + BEFORE, sound.Size());
        float peak = 0;
        for (size_t i = start; i < ahead; ++i) peak = std::max(peak, peakAt(i));
        if (peak <= CEILING && gain > 0.999999f) continue;
        float next = 1;
        for (size_t i = ahead; i-- > start;) {
            next = std::min(1 - (1 - next) * 0.99f, peakAt(i) > CEILING ? CEILING / peakAt(i) : 1);
            gains[i - start] = next;
        }
        for (size_t i = start; i < end; ++i) {
            gain = std::min(1 - (1 - gain) * 0.9997f, gains[i - start]);
            sound.left[i] *= gain;
            sound.right[i] *= gain;
        }
    }
}

// A range of frequencies, and how much of it all music has, since one piece follows another.
struct Range {
    Filter<Two>::Tuning tuning;
    Two Filter<Two>::Bands::* of;
    float wanted;        // in dB beside all ranges together
    float least, most;   // how far it is turned down or up

    Filter<Two> filter = {}, steep = {};
    double power = 1e-9;
    float gain = 1, atEdge = 1;

    // The sound goes through the same filter twice, or frequencies beside the range would count, too.
    void Measure(Two value) {
        value = steep.Run(filter.Run(value, tuning).*of, tuning).*of;
        power += value[0] * value[0] + value[1] * value[1];
    }
    void Decide(double all) {
        gain = std::clamp(Decibels(wanted) * float(std::sqrt(all / power)), least, most);
        atEdge = of == &Filter<Two>::Bands::band ? gain : std::sqrt(gain);
    }
    Two Mend(Two value) {
        auto bands = filter.Run(value, tuning);
        value += (atEdge - 1) * tuning.damping * bands.band;
        return of == &Filter<Two>::Bands::band ? value : value + (gain - 1) * bands.*of;
    }
};

// Removes what no ear hears but every loudspeaker feels. Then it lightens what small loudspeakers can't play anyway,
// and the low middle, where pads, basses and hands meet, and gives presence and air.
void Clean(Stereo& sound) {
    using Bands = Filter<Two>::Bands;
    using Tuning = Filter<Two>::Tuning;
    Range ranges[] = {{Tuning(70), &Bands::low, -12, 0.55f, 1},
                      {Tuning(280, 1), &Bands::band, -7, 0.65f, 1},
                      {Tuning(3000), &Bands::high, -26, 0.7f, 1.5f},
                      {Tuning(7000), &Bands::high, -37, 1, 2.5f}};
    Filter<Two> rumble;
    Tuning low(28);
    size_t size = sound.Size();
    double all = 1e-9;
    for (size_t i = 0; i < size; ++i) {
        Two clean = rumble.Run(Two{sound.left[i], sound.right[i]}, low).high;
        all += clean[0] * clean[0] + clean[1] * clean[1];
        for (Range& range : ranges) range.Measure(clean);
    }
    for (Range& range : ranges) range.Decide(all);
    auto mend = [&](size_t i) {
        Two clean = rumble.Run(Two{sound.left[i], sound.right[i]}, low).high;
        for (Range& range : ranges) clean = range.Mend(clean);
        return clean;
    };
    // A sound that goes round has no beginning, so the filters first hear its end.
    for (size_t i = size - std::min<size_t>(size, RATE); i < size; ++i) mend(i);
    for (size_t i = 0; i < size; ++i) {
        Two clean = mend(i);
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

float Orchestra::OwnGainOf(const std::string& name, Instrument& instrument) const {
    std::lock_guard lock(mutex);
    auto [known, isNew] = ownGains.try_emplace(name);
    if (isNew) known->second = OwnGain(instrument);
    return known->second;
}

Stereo Orchestra::Perform(const Piece& piece) const {
    auto frames = size_t((piece.length + (piece.isRound ? 0 : FADING)) * RATE);
    Stereo sum(frames), toRoom(frames), sound(frames);
    for (const Line& line : piece.lines) {
        // Instruments go after their line: some take much room.
        std::unique_ptr<Instrument> instrument = Hire(line.instrument);
        if (!instrument || line.notes.empty()) continue;
        sound.Clear();
        for (const Note& note : line.notes) instrument->Play(note, piece.isRound, sound);
        // Whatever an instrument plays, and however often: while it can be heard, it is as loud as its level says.
        float gain =
            line.level ? Decibels(*line.level - 20 - Loudness(sound)) : OwnGainOf(line.instrument, *instrument);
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
