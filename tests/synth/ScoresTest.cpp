#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "synth/ScoreBook.h"

using namespace synth;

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
