#pragma once

#include "dinosaurs/rules/Dinosaurs.h"
#include "engine/scene/Routine.h"

namespace game {

// Shows one panel after the other: how many animals have lived, and, before the first prestige, what the new rank
// brings.
engine::Routine TellOfExtinction(Dinosaurs::Extinction outcome);
// Tells what the rank brings, if the game ended before an extinction had done so.
engine::Routine TellRestOfExtinction();

// Explains what mutagen is for, a little after the player first collected some in rank 1. It does so once while the
// program runs.
void TutShowFirstMutegenEarned();

}   // namespace game
