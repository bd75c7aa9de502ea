#pragma once

#include "engine/base/Lasting.h"
#include "save/SaveFile.h"

// Faults that earlier versions left in players' saves, and that show only in the live game.
namespace game {

// Glitches out of step with what they stand for, and items open before their level. For the main simulation's start.
void PatchGlitches();

// Keys of the main simulation in the parts of the others.
void RepairFungiBadges(SaveFile& save);

// The nanobots' ability to buy is read from the plain values; one that stands there already holds.
void MoveNanoBuyOutOfMetaVars(SaveFile& save);

// A beta version stored whole numbers a tenth too small. Which ones does a save have?
struct SaveCorruption {
    bool dinoRank = false, beyondRank = false, logits = false;
    bool IsFound() const { return dinoRank || beyondRank || logits; }
};
SaveCorruption CheckSaveForKnownCorruption(const SaveFile& save);
// Mends them when the player asks for it. Items of the other simulations count from the next start on.
void PatchBetaCorruption(SaveFile& save, SaveCorruption corruption);

inline engine::Lasting<SaveCorruption> corruptionFound;   // in the save that was loaded last, until it is repaired
// Repairs the running game once, after it has kept a copy. False without the copy, and then nothing has changed.
bool RepairKnownCorruption();

}   // namespace game
