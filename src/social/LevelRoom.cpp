// The player's level, and the meter that takes the next one.

#include "core/Room.h"
#include "social/level/LevelHud.h"
#include "ui/hud/Hud.h"

namespace game {

namespace {

const RegisterRoom room("level", {.simulations = {SimulationOrigin::MainSimulation},
                                  .addToHud = [](Hud& hud) { AddLevelHud(*hud.left); }});

}   // namespace

}   // namespace game
