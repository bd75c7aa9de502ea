#pragma once

#include "save/SaveFile.h"

// Between the running simulation and the save record. Both touch only the simulation's own part of the record and what
// all simulations share.
namespace game {

void StoreLiveGame(SaveFile& save);

void LoadLiveGame(SaveFile& save);

}   // namespace game
