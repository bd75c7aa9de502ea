// The terminus chamber, in which the simulation is watched, and the singularity, whose level shapes the semblance.
#include "core/Room.h"
#include "simulations/rules/Singularity.h"

namespace game {

namespace {

const RegisterRoom room("chamber", {.simulations = {SimulationOrigin::MainSimulation},
                                    .start = [](Simulation&) { Singularity::Restore(); },
                                    .afterReboot = Singularity::Restore});

}   // namespace

}   // namespace game
