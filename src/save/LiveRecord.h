#pragma once

#include "save/SaveFile.h"

// Between the running simulation and the save record. Both touch only the simulation's own part of the record and what
// all simulations share.
namespace game {

void StoreLiveGame(SaveFile& save);

// May change the record: what older versions left in the wrong place is moved.
void LoadLiveGame(SaveFile& save);

}   // namespace game
