#pragma once

#include "save/SaveFile.h"

namespace game {

// The save that a scene starts from: the newer one of the two main slots; when none of them reads, the deep backup,
// then the newest daily backup; then the game that was left last, and what an older version left; when there is nothing
// at all, a new game.
struct FoundSave {
    enum class Source { MainSlot, Backup, NewGame };

    SaveFile save;
    Source source = Source::NewGame;
    bool wasDamaged = false;   // a file was there and couldn't be read
    // Set if the newest game may lie in a file that can't be read now: which file couldn't be opened and why, or which
    // newer version of the game wrote it. `save` is then an empty game, which must not be saved.
    std::string outOfReach, newerVersion;
    bool MayBeSaved() const { return outOfReach.empty() && newerVersion.empty(); }
};

// Damaged files are set aside, so that nothing writes over them. The main slot that the save came from
// becomes the current one.
FoundSave FindNewestSave();

}   // namespace game
