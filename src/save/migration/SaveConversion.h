#pragma once

#include "engine/base/Event.h"
#include "save/SavedValue.h"

namespace game {

// The stages that bring a save from the time before reality reboots into the present game. The code in oldsaves/ does
// that; the rest of the game only asks for the stage. It is saved by name.
enum class ConversionStage { Disabled, Started, InitialConversion, WaitingForSim, ConversionComplete, PopupsShown };

namespace SaveConversion {

ConversionStage Stage();
void SetStage(ConversionStage stage);

// True until the player has read what became of their game. Meanwhile levels come unasked, and tutorials wait.
bool IsUnderWay();
bool AwaitsCompletion();
inline engine::Event<> OnCompleted;

inline SavedValue<bool> isOfOldGame("rebootConvertedSave");   // the save was converted once

}   // namespace SaveConversion

}   // namespace game
