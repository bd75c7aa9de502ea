#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Whether stories and the calendar open by themselves. It is off while nobody is there to read them;
// what they would have told is not kept for later.
inline engine::Lasting<bool> opensUnaskedPanels = true;

}   // namespace game
