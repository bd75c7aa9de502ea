#pragma once

namespace game {

// The simulation that an item or a scene belongs to. Invalid stands for none, also while no simulation is loaded. Saves
// and content rely on the values.
enum class SimulationOrigin : int { Invalid, MainSimulation, Dinosaurs, Beyond, Event };

}   // namespace game
