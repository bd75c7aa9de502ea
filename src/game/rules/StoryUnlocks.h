#pragma once

// Items that come by themselves with the player's progress. They are brought up to date when the main simulation
// starts, too, so that none is missing, however the progress came about.
namespace game {

// Content came in lock levels. This opens all of them, and answers the highest.
int SetPrimarySimLockLevel();
// Reptiles and birds, by the rank of the dinosaurs.
void CheckReptileUnlock();
// Mammals, by the number of reboots.
void CheckMammalUnlock();
// The glitches that upgrades of the reality engine bring.
void UpdateGlitchNodes();

}   // namespace game
