#pragma once

#include "text/Localization.h"
#include "text/ReadableNumbers.h"

namespace game {

// Switches the game to another language, also for later starts.
void ChooseLanguage(const Localization::Language& language);
bool PlayerPickedLanguage();   // true after a choice in the settings, or on the command line for this run
void RestoreLanguage();        // switches to the language that was chosen in an earlier run

std::string SampleOf(NumberNotation notation);   // a large number, such as "1.50 Sx"

}   // namespace game
