#include <gtest/gtest.h>

#include "engine/system/Resources.h"
#include "synth/Score.h"

using namespace synth;

// All that the content plays, as notes.
TEST(Scores, LongNotesOfMelodiesFitTheirChords) {
    Score score;
    for (const engine::DataNode& row : *engine::resources().Data("sounds/themes")) score.AddTheme(row);
    for (const std::string& path : engine::resources().List("sounds")) {
        for (const engine::DataNode& row : *engine::resources().Data(path)) {
            if (row.Key() != "music") continue;
            for (const std::string& doubt : score.Write(row).doubts) ADD_FAILURE() << doubt;
        }
    }
}
