#pragma once

#include "engine/base/Event.h"
#include "save/SavedValue.h"

namespace game {

// A save from the time before reality reboots is brought into the present game in these stages. How that is done,
// oldsaves/ knows; the rest of the game only asks how far it is. Saved by name.
enum class ConversionStage { Disabled, Started, InitialConversion, WaitingForSim, ConversionComplete, PopupsShown };

namespace SaveConversion {

ConversionStage Stage();
void SetStage(ConversionStage stage);

// From its start until the player has read what became of their game. Levels come unasked, and tutorials wait.
bool IsUnderWay();
bool AwaitsCompletion();
inline engine::Event<> OnCompleted;

inline SavedValue<bool> isOfOldGame("rebootConvertedSave");   // the save was converted once

}   // namespace SaveConversion

}   // namespace game
