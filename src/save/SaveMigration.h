#pragma once

#include "engine/base/Event.h"
#include "save/SaveFile.h"
#include "save/SavedValue.h"

// What older versions of the game left in a save, brought to where it belongs now. All of it can run on every load and
// changes nothing once it has been done.
namespace game {

// Which conversions a save has behind it. New saves start with all of them.
inline SavedValue<bool> rebootConverted{"rebootConverted"}, futureConverted{"futureConverted"},
    missionsV2Converted{"missionsV2Converted"}, moduleStepsConverted{"moduleStepsConverted"};

// On the record, before anything of it is live.
void MigrateData(SaveFile& save);

inline engine::Event<> OnNewVersion;   // the save was written by another version than this

// On the live items, after the rooms' own.
void MigrateDataAfterLoad(const SaveFile& save);

}   // namespace game
