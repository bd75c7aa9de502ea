#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "synth/ScoreBook.h"
#include "text/TermFiles.h"

using namespace synth;

namespace {

// With a lost sign it drowns all others, and with a zero too many nobody hears it.
void ExpectToBeHeard(const engine::DataNode& part, const std::string& music) {
    for (size_t i = 1; i < part.Size(); ++i)
        if (part.Word(i) == "level")
            EXPECT_TRUE(part.Number(i + 1) <= 0 && part.Number(i + 1) > -45)
                << music << " has a part " << part.Word(1) << " at " << part.Word(i + 1) << " dB";
}

// Who sings or blows has breath for one note at a time. Notes that begin together, or pile up to a chord, have a player
// each.
void ExpectOneBreath(std::vector<Note> notes, const std::string& player) {
    constexpr double TOGETHER = 0.05;   // in seconds
    std::ranges::sort(notes, {}, &Note::start);
    for (size_t i = 1; i < notes.size(); ++i) {
        const Note &last = notes[i - 1], &next = notes[i];
        EXPECT_TRUE(next.start - last.start < TOGETHER ||
                    last.start + last.length < next.start + next.length + TOGETHER)
            << player << " holds a note through the next one";
    }
}

// Two octaves may lie between bass and melody. Farther from all others, a note sounds like a mistake.
void ExpectNoNoteFarAway(const std::map<std::string, std::set<float>>& pitches, const std::string& sound) {
    constexpr float FAR = 30;   // semitones
    for (const auto& [instrument, notes] : pitches)
        for (auto note = notes.begin(), next = std::next(note); next != notes.end(); ++note, ++next)
            EXPECT_LT(*next - *note, FAR) << sound << " has a " << instrument << " far above or below its other notes";
}

// With a lost point, a note comes long after the others. Adds the pitches of each instrument.
void ExpectNotesToKeepTogether(const engine::DataNode& take, const std::string& sound, const Texts& texts,
                               const ScoreBook& book, std::map<std::string, std::set<float>>& pitches) {
    constexpr double PAUSE = 1.5;   // in seconds
    std::vector<Note> notes;
    for (const Line& line : WriteSound(take, texts).lines) {
        std::ranges::copy(line.notes, std::back_inserter(notes));
        for (const Note& note : line.notes) pitches[line.instrument].insert(note.pitch);
        const engine::DataNode& instrument = *book.instruments.at(line.instrument);
        if (instrument.Find("vibrato") || instrument.Find("throat"))
            ExpectOneBreath(line.notes, line.instrument + " in " + sound);
    }
    std::ranges::sort(notes, {}, &Note::start);
    double end = 0;
    for (const Note& note : notes) {
        EXPECT_LT(note.start - end, PAUSE) << sound << " seems to be over, and then goes on";
        EXPECT_TRUE(note.strength > 0.05f && note.strength <= 1) << sound << " has a note of " << note.strength;
        end = std::max(end, double(note.start + note.length));
    }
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

TEST(Scores, DrownNoPart) {
    ScoreBook book(engine::ContentFolder() / "sounds");
    for (const engine::DataNode* music : book.rows)
        for (const engine::DataNode& part : music->Children())
            if (music->Key() == "music" && part.Key() == "part") ExpectToBeHeard(part, music->Word(1));
}

TEST(Scores, OfSoundsDoNotFallApart) {
    ScoreBook book(engine::ContentFolder() / "sounds");
    Texts texts;
    game::ReadTermFiles(
        "en", [&](const std::string& term, const std::string& text) { return texts.emplace(term, text).second; });
    int sounds = 0;
    for (const engine::DataNode* sound : book.rows) {
        if (sound->Key() != "sound") continue;
        const std::string& name = sound->Word(1);
        if (const engine::DataNode* level = sound->Find("level"))
            EXPECT_LE(std::abs(level->Number(1)), 15) << name << " is far too loud or soft";
        std::map<std::string, std::set<float>> pitches;
        if (!sound->Find("take")) ExpectNotesToKeepTogether(*sound, name, texts, book, pitches);
        for (const engine::DataNode& take : sound->Children())
            if (take.Key() == "take") ExpectNotesToKeepTogether(take, name, texts, book, pitches);
        ExpectNoNoteFarAway(pitches, name);
        ++sounds;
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
