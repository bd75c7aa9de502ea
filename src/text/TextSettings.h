#pragma once

#include "text/Localization.h"
#include "text/ReadableNumbers.h"

namespace game {

// Speaks another language from now on, and at the next start.
void ChooseLanguage(const Localization::Language& language);
bool PlayerPickedLanguage();   // in the settings, or for this run on the command line
void RestoreLanguage();        // the one that was chosen in an earlier run

std::string SampleOf(NumberNotation notation);   // a large number, such as "1.50 Sx"

}   // namespace game
