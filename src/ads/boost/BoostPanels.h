#pragma once

#include "engine/base/Ref.h"

namespace game {

// Shows the panels behind the boost's button as ADBoostButton asks for them: the free hour, the offer, the boost that
// runs, and the one that is full.
void ShowBoostPanels(const engine::Mortal& scene);

}   // namespace game
