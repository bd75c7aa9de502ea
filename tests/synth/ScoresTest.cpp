#include <gtest/gtest.h>

#include "engine/system/Resources.h"
#include "synth/Score.h"

using namespace synth;

// All that the content plays, as notes.
TEST(Scores, LongNotesOfMelodiesFitTheirChords) {
    Score score;
    std::vector<const engine::DataNode*> music;
    for (const std::string& path : engine::resources().List("sounds")) {
        for (const engine::DataNode& row : *engine::resources().Data(path)) {
            score.Add(row);
            if (row.Key() == "music") music.push_back(&row);
        }
    }
    int faults = engine::DataFile::FaultCount();
    for (const engine::DataNode* row : music) {
        for (const std::string& doubt : score.Write(*row).doubts) ADD_FAILURE() << doubt;
    }
    EXPECT_EQ(engine::DataFile::FaultCount(), faults) << "the log tells which";
}
