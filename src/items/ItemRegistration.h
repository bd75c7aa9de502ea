#pragma once

#include "items/ItemTypes.h"

namespace game {

// Fills the registry with all items of a simulation: its tree, what stands in no tree, and what it shares with others.
// Their order is always the same; it decides results. `event` names the tree of a limited-time event.
void RegisterItems(SimulationOrigin simulation, const std::string& event = "");

}   // namespace game
