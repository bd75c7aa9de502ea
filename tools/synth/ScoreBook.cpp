/*
 * Loads the scores, then the events' sounds, and indexes their rows by pointers into the files it
 * keeps.
 */
#include "synth/ScoreBook.h"

#include "engine/system/FilesOfFolders.h"

namespace synth {

ScoreBook::ScoreBook(const std::filesystem::path& scores) {
    std::vector<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::directory_iterator(scores)) {
        if (entry.path().extension() == ".txt") paths.push_back(entry.path());
    }
    // Directories are listed in no fixed order, yet of two instruments with one name the later row
    // wins.
    std::ranges::sort(paths);
    std::ranges::copy(engine::FilesOfFolders(scores / "../events", "sounds.txt"), std::back_inserter(paths));
    for (const std::filesystem::path& path : paths) files.push_back(engine::DataFile::Load(path));
    // Pointers are taken only once the vector has stopped growing, since growth moves its
    // elements.
    for (const engine::DataFile& file : files) {
        for (const engine::DataNode& row : file) {
            rows.push_back(&row);
            if (row.Key() == "instrument") instruments[row.Word(1)] = &row;
            score.Add(row);
        }
    }
}

}   // namespace synth
