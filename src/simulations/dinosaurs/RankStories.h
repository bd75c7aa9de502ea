#pragma once

#include "engine/scene/Routine.h"
#include "simulations/rules/Dinosaurs.h"

namespace game {

// One panel after the other: how many animals have lived, and, before the first prestige, what the new rank brings.
engine::Routine TellOfExtinction(Dinosaurs::Extinction outcome);

// Explains what mutagen is for: a little after the first was collected in rank 1, once while the program runs.
void TutShowFirstMutegenEarned();

}   // namespace game
