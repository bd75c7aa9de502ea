#pragma once

// Items that come by themselves with the player's progress. They are brought up to date when the main simulation
// starts, too, so that none is missing, however the progress came about.
namespace game {

// Content came in lock levels. This opens all of them, and answers the highest.
int SetPrimarySimLockLevel();
// Brings reptiles and birds, by the rank of the dinosaurs.
void CheckReptileUnlock();
// Brings mammals, by the number of reboots.
void CheckMammalUnlock();
// Brings the glitches that come with upgrades of the reality engine.
void UpdateGlitchNodes();

}   // namespace game
