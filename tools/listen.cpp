// Tells in figures how a piece sounds, for those who write scores:
//
//     listen SCORES ID...
//
// For each part: how loud it is beside the whole, in dB, and how that goes through the piece, in tenths of it.

#include "synth/Loudness.h"
#include "synth/Orchestra.h"

using namespace synth;

namespace {

Stereo Part(const Stereo& sound, size_t part, size_t of) {
    Stereo cut;
    for (auto [from, to] : {std::pair(&sound.left, &cut.left), {&sound.right, &cut.right}})
        to->assign(from->begin() + std::ptrdiff_t(from->size() * part / of),
                   from->begin() + std::ptrdiff_t(from->size() * (part + 1) / of));
    return cut;
}

void Tell(const std::string& name, const Stereo& sound, float whole) {
    fmt::print("  {:12}{:6.1f}  ", name, Loudness(sound) - whole);
    for (size_t i = 0; i < 10; ++i) {
        float loudness = Loudness(Part(sound, i, 10)) - whole;
        fmt::print("{:>6}", loudness < -50 ? "." : fmt::format("{:.0f}", loudness));
    }
    fmt::print("\n");
}

}   // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        fmt::print(stderr, "listen SCORES ID...\n");
        return 2;
    }
    std::vector<engine::DataFile> files;
    std::map<std::string, const engine::DataNode*> instruments;
    Score score;
    for (const auto& entry : std::filesystem::directory_iterator(arguments[1])) {
        if (entry.path().extension() == ".txt") files.push_back(engine::DataFile::Load(entry.path()));
    }
    for (const engine::DataFile& file : files) {
        for (const engine::DataNode& row : file) {
            if (row.Key() == "instrument") instruments[row.Word(1)] = &row;
            score.Add(row);
        }
    }
    for (const engine::DataFile& file : files) {
        for (const engine::DataNode& row : file) {
            if (row.Key() != "music" || std::find(arguments + 2, arguments + count, row.Word(1)) == arguments + count)
                continue;
            Piece piece = score.Write(row);
            Orchestra orchestra(instruments);
            Stereo all = orchestra.Perform(piece);
            float whole = Loudness(all);
            fmt::print("{}: {:.0f} s\n", row.Word(1), piece.length);
            Tell("all", all, whole);
            for (const Line& line : piece.lines) {
                Piece alone = piece;
                alone.lines = {line};
                Tell(line.name, orchestra.Perform(alone), whole);
            }
        }
    }
    return 0;
}
