#pragma once

#include "synth/Score.h"

namespace synth {

// All that content writes down to be played: the scores in a folder, and those of the events beside it.
class ScoreBook {
public:
    explicit ScoreBook(const std::filesystem::path& scores);
    ScoreBook(const ScoreBook&) = delete;

    std::vector<const engine::DataNode*> rows;
    std::map<std::string, const engine::DataNode*> instruments;
    Score score;

private:
    std::vector<engine::DataFile> files;
};

}   // namespace synth
