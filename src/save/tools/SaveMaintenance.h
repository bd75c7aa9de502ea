#pragma once

// Tools for developers. They work in the main simulation only: any other would write its part of the record again.
namespace game::SaveMaintenance {

// Each of the two removes its simulation's rank, items and missions, and saves that.
void WipeDinoData();
void WipeBeyondData();

// Goes back to the deep backup, as to any other. False if there is none, or it doesn't read.
bool ReplaceSaveFilesWithBackup();

}   // namespace game::SaveMaintenance
