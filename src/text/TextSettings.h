#pragma once

#include "text/Localization.h"

namespace game {

// Speaks another language from now on, and at the next start.
void ChooseLanguage(const Localization::Language& language);
void RestoreLanguage();   // the one that was chosen in an earlier run

}   // namespace game
