// The story of the main simulation begins with its intro.

#include "core/Room.h"
#include "story/intro/GameIntroScript.h"

namespace game {

namespace {

const RegisterRoom room("story",
                        {.simulations = {SimulationOrigin::MainSimulation}, .addToScene = GameIntroScript::AddViewTo});

}   // namespace

}   // namespace game
