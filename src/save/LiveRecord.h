#pragma once

#include "save/SaveFile.h"

// StoreLiveGame copies the running simulation into the save record, LoadLiveGame copies it back. Both touch only the
// simulation's own part of the record and what all simulations share.
namespace game {

void StoreLiveGame(SaveFile& save);

void LoadLiveGame(SaveFile& save);

}   // namespace game
