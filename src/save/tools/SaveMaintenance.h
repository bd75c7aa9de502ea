#pragma once

// Tools for developers. They work in the main simulation only: any other would write its part of the record again.
namespace game::SaveMaintenance {

// The simulation's rank, items and missions are gone, and that is saved.
void WipeDinoData();
void WipeBeyondData();

// Goes back to the deep backup, as to any other. False if there is none, or it doesn't read.
bool ReplaceSaveFilesWithBackup();

}   // namespace game::SaveMaintenance
