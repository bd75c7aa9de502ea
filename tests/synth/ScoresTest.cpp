#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "synth/ScoreBook.h"
#include "text/TermFiles.h"

using namespace synth;

namespace {

double LevelOf(const engine::DataNode& part) {
    for (size_t i = 1; i < part.Size(); ++i)
        if (part.Word(i) == "level") return part.Number(i + 1);
    return -10;
}

// A lost point lets a note come, or end, long after the others.
void ExpectNotesToKeepTogether(const engine::DataNode& take, const std::string& sound, const Texts& texts) {
    constexpr double PAUSE = 0.7, TAIL = 2;   // in seconds
    Piece piece = WriteSound(take, texts);
    std::vector<Note> notes;
    for (const Line& line : piece.lines) std::ranges::copy(line.notes, std::back_inserter(notes));
    std::ranges::sort(notes, {}, &Note::start);
    std::vector<double> ends;
    for (const Note& note : notes) {
        if (!ends.empty())
            EXPECT_LT(note.start - std::ranges::max(ends), PAUSE) << sound << " seems to be over, and then goes on";
        EXPECT_TRUE(note.strength > 0.05f && note.strength <= 1) << sound << " has a note of " << note.strength;
        ends.push_back(note.start + note.length);
    }
    std::ranges::sort(ends, std::greater());
    if (ends.size() > 1 && !piece.isRound)
        EXPECT_LT(ends[0] - ends[1], TAIL) << sound << " has a note that goes on alone";
}

}   // namespace

// All that the content plays, as notes.
TEST(Scores, FitThemselvesAndTheEffects) {
    int faults = engine::DataFile::FaultCount();
    ScoreBook book(engine::ContentFolder() / "sounds");
    for (const engine::DataNode* row : book.rows) {
        if (row->Key() != "music") continue;
        for (const std::string& doubt : book.score.Write(*row).doubts) ADD_FAILURE() << doubt;
    }
    EXPECT_EQ(engine::DataFile::FaultCount(), faults) << "the log tells which";
}

TEST(Scores, DrownNothingAndFallApartNowhere) {
    ScoreBook book(engine::ContentFolder() / "sounds");
    Texts texts;
    game::ReadTermFiles(
        "en", [&](const std::string& term, const std::string& text) { return texts.emplace(term, text).second; });
    int sounds = 0;
    for (const engine::DataNode* row : book.rows) {
        const std::string& name = row->Word(1);
        const engine::DataNode* level = row->Find("level");
        if (row->Key() == "music" && !level) {   // the one with a level is mere noise
            for (const engine::DataNode& part : row->Children())
                if (part.Key() == "part")
                    EXPECT_TRUE(LevelOf(part) < -3 && LevelOf(part) > -40)
                        << name << " has a part " << part.Word(1) << " at " << LevelOf(part) << " dB";
        } else if (row->Key() == "sound") {
            if (level) EXPECT_LE(std::abs(level->Number(1)), 15) << name;
            bool hasTakes = row->Find("take");
            if (!hasTakes) ExpectNotesToKeepTogether(*row, name, texts);
            for (const engine::DataNode& take : row->Children())
                if (take.Key() == "take") ExpectNotesToKeepTogether(take, name, texts);
            ++sounds;
        }
    }
    EXPECT_GT(sounds, 0);
}

// A zero too many or a lost point.
TEST(Scores, PlayNoNoteFarLongerOrShorterThanAllOthersOfItsInstrument) {
    constexpr double FAR = 5.5;
    constexpr size_t FEW = 8;
    ScoreBook book(engine::ContentFolder() / "sounds");
    std::map<std::string, std::vector<std::pair<double, std::string>>> lengths;   // by instrument, each with its sound
    for (const engine::DataNode* sound : book.rows) {
        std::function<void(const engine::DataNode&)> visit = [&](const engine::DataNode& row) {
            bool isNote = book.instruments.contains(row.Key()) && row.Word(2) != "says";
            if (isNote && row.Has(3)) lengths[row.Key()].emplace_back(row.Number(3), sound->Word(1));
            for (const engine::DataNode& below : row.Children()) visit(below);
        };
        if (sound->Key() == "sound") visit(*sound);
    }
    for (auto& [instrument, notes] : lengths) {
        if (notes.size() < FEW) continue;
        std::ranges::sort(notes);
        EXPECT_LE(notes.back().first, notes[notes.size() - 2].first * FAR) << instrument << ", " << notes.back().second;
        EXPECT_GE(notes[0].first * FAR, notes[1].first) << instrument << ", " << notes[0].second;
    }
    EXPECT_FALSE(lengths.empty());
}
