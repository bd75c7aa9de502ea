#pragma once

#include "engine/base/Lasting.h"
#include "save/SaveFile.h"
#include "save/SavedValue.h"

// Faults that earlier versions left in players' saves, and that show only in the live game.
namespace game {

// Marks that saves carry; nothing asks for them.
inline SavedValue<int> PatchMissionsIdx("patchMissionsIdx"), PatchGlitchesIdx("patchGlitchesIdx");

// Mends glitches that disagree with what they stand for, and closes items that are open before their level. For the
// start of the main simulation.
void PatchGlitches();

// Removes the badges of the event "fungi" from the parts of other simulations, where they don't belong.
void RepairFungiBadges(SaveFile& save);

// Repairs for saves in which the same event gave a higher badge without the lower ones. Neither lowers a badge.
namespace Fix_Fungi_Badge_Start_Check {
void Run();   // called when any event starts
}
namespace Fix_Fungi_Badges {
void GiveBadges();
}

// Moves the nanobots' ability to buy to the customVars, from which it is read. A value that is there already stays.
void MoveNanoBuyOutOfMetaVars(SaveFile& save);

// The numbers of a save that a beta version stored a tenth too small.
struct SaveCorruption {
    bool dinoRank = false, beyondRank = false, logits = false;
    bool IsFound() const { return dinoRank || beyondRank || logits; }
};
SaveCorruption CheckSaveForKnownCorruption(const SaveFile& save);
// Mends the numbers when the player asks for it. Items of the other simulations count from the next start on.
void PatchBetaCorruption(SaveFile& save, SaveCorruption corruption);

inline engine::Lasting<SaveCorruption> corruptionFound;   // in the save that was loaded last, until it is repaired
// Repairs the running game once, after it has kept a copy. False without the copy, and then nothing has changed.
bool RepairKnownCorruption();

}   // namespace game
