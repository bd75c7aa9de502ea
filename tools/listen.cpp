// Tells in figures how music and sounds are, for those who write them:
//
//     listen SCORES            all music, as it is written: takes a moment
//     listen SCORES ID...      these pieces, played, and each of their parts
//     listen SCORES SOUNDS     all recordings in that folder, such as build/edit/sounds
//
// docs/sounds.md says what the figures mean.

#include <vorbis/vorbisfile.h>

#include <cmath>
#include <numbers>
#include <numeric>

#include "engine/sound/Fourier.h"
#include "synth/Loudness.h"
#include "synth/Orchestra.h"
#include "synth/ScoreBook.h"

using namespace synth;
namespace fs = std::filesystem;

namespace {

// The upper ends of the bands whose loudness is told, in Hz. The last band has all the rest.
constexpr std::array EDGES{60.f, 200.f, 400.f, 2000.f, 7000.f, float(RATE)};
using Bands = std::array<double, EDGES.size()>;

// Adds up the power of each band over blocks of 4096 samples and gives it in dB relative to the
// whole sound, so a band that held everything would be at 0.
Bands BandsOf(const Stereo& sound) {
    constexpr size_t SIZE = 4096;
    Bands bands{};
    std::vector<std::complex<float>> values(SIZE);
    for (size_t start = 0; start < sound.Size(); start += SIZE) {
        for (size_t i = 0; i < SIZE; ++i) {
            bool isOver = start + i >= sound.Size();
            // A Hann window fades each block at its ends, so that the cuts between blocks don't
            // spill into other bands. The last block is filled up with zeros.
            float window = isOver ? 0 : 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * float(i) / SIZE);
            // Left and right travel as the real and imaginary part, so one transform serves both.
            // Bins `i` and `SIZE - i` fall into the same band below, and together they hold the
            // power of both sides.
            values[i] = isOver ? 0 : window * std::complex(sound.left[start + i], sound.right[start + i]);
        }
        engine::FourierTransform(values);
        // Bin 0, the constant offset, is left out.
        for (size_t i = 1; i < SIZE; ++i) {
            float frequency = float(std::min(i, SIZE - i)) * RATE / SIZE;
            // A frequency equal to an edge belongs to the band above it. None exceeds RATE / 2, so
            // the last edge always catches the rest.
            bands[size_t(std::ranges::upper_bound(EDGES, frequency) - EDGES.begin())] += std::norm(values[i]);
        }
    }
    // The tiny start value avoids a division by zero for silence, and the one in the next line
    // makes -100 dB the lowest result.
    double all = std::accumulate(bands.begin(), bands.end(), 1e-12);
    for (double& band : bands) band = 10 * std::log10(band / all + 1e-10);
    return bands;
}

Stereo Decode(const fs::path& file) {
    Stereo sound;
    OggVorbis_File stream;
    // A file that can't be opened gives an empty sound.
    if (ov_fopen(file.c_str(), &stream) != 0) return sound;
    float** sides = nullptr;
    int link = 0;
    // Zero means the end and a negative count an error; either way what was decoded so far is
    // kept.
    for (long count = 0; (count = ov_read_float(&stream, &sides, 4096, &link)) > 0;) {
        sound.left.insert(sound.left.end(), sides[0], sides[0] + count);
        sound.right.insert(sound.right.end(), sides[1], sides[1] + count);
    }
    ov_clear(&stream);
    return sound;
}

void TellHeadings(bool isHeard) {
    fmt::print("{:32}{:>8}{:>9}{:>8}", "", "seconds", "effects", "ninths");
    if (isHeard)
        fmt::print("{:>8}{:>8}{:>8}{:>8}{:>8}{:>8}{:>8}", "LUFS", "<60", "<200", "<400", "<2000", "<7000", "above");
    fmt::print("\n");
}

// Leaves the line open, so that TellSound can add its columns to the same row.
void TellScore(const std::string& id, const Piece& piece) {
    fmt::print("{:32}{:8.0f}{:8.0f}%{:7.0f}%", id, piece.length, 100 * ClashesWithEffects(piece.held, piece.length),
               100 * MinorNinths(piece.held, piece.length));
}

void TellSound(const Stereo& sound) {
    fmt::print("{:8.1f}", Loudness(sound));
    for (double band : BandsOf(sound)) fmt::print("{:8.1f}", band);
}

Stereo Part(const Stereo& sound, size_t part, size_t of) {
    Stereo cut;
    // Each part ends where the next begins, so no sample is lost or counted twice: 25 samples in
    // 10 parts give 2, 3, 2, 3 and so on.
    for (auto [from, to] : {std::pair(&sound.left, &cut.left), {&sound.right, &cut.right}})
        to->assign(from->begin() + std::ptrdiff_t(from->size() * part / of),
                   from->begin() + std::ptrdiff_t(from->size() * (part + 1) / of));
    return cut;
}

// Prints how loud a part is beside the whole piece, in dB, and the same for each tenth of the piece.
void TellCourse(const std::string& name, const Stereo& sound, float whole) {
    fmt::print("  {:12}{:6.1f}  ", name, Loudness(sound) - whole);
    for (size_t i = 0; i < 10; ++i) {
        float loudness = Loudness(Part(sound, i, 10)) - whole;
        // Tenths more than 50 dB below the whole piece are shown as a dot.
        fmt::print("{:>6}", loudness < -50 ? "." : fmt::format("{:.0f}", loudness));
    }
    fmt::print("\n");
}

void TellAll(const ScoreBook& book) {
    TellHeadings(false);
    for (const engine::DataNode* row : book.rows) {
        if (row->Key() != "music") continue;
        TellScore(row->Word(1), book.score.Write(*row));
        fmt::print("\n");
    }
}

void TellRecordings(const ScoreBook& book, const fs::path& sounds) {
    std::set<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(sounds)) {
        if (entry.path().extension() == ".ogg") files.insert(entry.path());
    }
    TellHeadings(true);
    for (const fs::path& file : files) {
        std::string id = file.lexically_relative(sounds).replace_extension().string();
        Stereo sound = Decode(file);
        const engine::DataNode* music = book.score.FindMusic(id);
        // A recording whose path without extension is the id of a piece also gets the figures of
        // its score. Others get their length and blanks as wide as the missing columns.
        if (music) TellScore(id, book.score.Write(*music));
        else fmt::print("{:32}{:8.1f}{:9}{:8}", id, double(sound.Size()) / RATE, "", "");
        TellSound(sound);
        fmt::print("\n");
    }
}

bool TellPiece(const ScoreBook& book, const std::string& id) {
    const engine::DataNode* row = book.score.FindMusic(id);
    if (!row) {
        fmt::print(stderr, "there is no music \"{}\"\n", id);
        return false;
    }
    Piece piece = book.score.Write(*row);
    Orchestra orchestra(book.instruments);
    TellHeadings(true);
    TellScore(id, piece);
    TellSound(orchestra.Play(piece, -18));
    fmt::print("\n");
    for (const std::string& doubt : piece.doubts) fmt::print("  {}\n", doubt);
    Stereo all = orchestra.Perform(piece);
    // The parts are performed in the same way as `all`, so their loudness can be compared with
    // this one.
    float whole = Loudness(all);
    TellCourse("all", all, whole);
    for (const Line& line : piece.lines) {
        // A copy with a single line; everything else stays as in the full piece.
        Piece alone = piece;
        alone.lines = {line};
        TellCourse(line.name, orchestra.Perform(alone), whole);
    }
    return true;
}

}   // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "listen SCORES [ID... | SOUNDS]\n");
        return 2;
    }
    ScoreBook book(arguments[1]);
    if (count == 2) {
        TellAll(book);
    } else if (fs::is_directory(arguments[2])) {
        TellRecordings(book, arguments[2]);
    } else {
        for (int i = 2; i < count; ++i) {
            // The first unknown id ends the run with 1, after the pieces before it have been told.
            if (!TellPiece(book, arguments[i])) return 1;
        }
    }
    return 0;
}
