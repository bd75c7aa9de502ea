#pragma once

#include "engine/base/Ref.h"

namespace game {

// Shows the panels behind the boost's button as ADBoostButton asks for them: for the free hour, for the offer, for a
// running boost, and for a full one.
void ShowBoostPanels(const engine::Mortal& scene);

}   // namespace game
