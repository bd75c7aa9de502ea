#pragma once

#include "engine/base/Event.h"
#include "save/SaveFile.h"
#include "save/SavedValue.h"

// What older versions of the game left in a save, brought to where it belongs now. All of it can run on every load and
// changes nothing once it has been done. What needs the rooms, such as their missions, is in oldsaves/.
namespace game {

// Which conversions a save has behind it. New saves start with all of them.
inline SavedValue<bool> rebootConverted{"rebootConverted"}, futureConverted{"futureConverted"},
    missionsV2Converted{"missionsV2Converted"}, moduleStepsConverted{"moduleStepsConverted"};

inline const std::array CONVERSIONS = {&rebootConverted, &futureConverted, &missionsV2Converted, &moduleStepsConverted};

// Changes the record before anything is loaded from it.
void MigrateData(SaveFile& save);

inline engine::Event<> OnNewVersion;   // the save was written by another version than this

// Changes the items that were loaded, after Room::migrate of all rooms.
void MigrateDataAfterLoad(const SaveFile& save);

}   // namespace game
