#pragma once

#include "save/SaveFile.h"

namespace game {

// The save that a scene starts from: the newer one of the two main slots; when none of them reads, the deep backup,
// then the newest daily backup; then the game that was left for a backup, and what an older version left; when there is
// nothing at all, a new game.
struct FoundSave {
    enum class Source { MainSlot, Backup, NewGame };

    SaveFile save;
    Source source = Source::NewGame;
    bool wasDamaged = false;   // a file was there and couldn't be read
    // Something that may hold the newest game can't be read here and now: the file that couldn't be opened, and why; or
    // the newer version of the game that one was written by. An empty game stands in for it, which must not be saved.
    std::string outOfReach, newerVersion;
    bool MayBeSaved() const { return outOfReach.empty() && newerVersion.empty(); }
};

// Damaged files are set aside, so that nothing writes over them. The main slot that the save came from
// becomes the current one.
FoundSave FindNewestSave();

}   // namespace game
