// The story of the main simulation joins the game.

#include "core/Room.h"
#include "story/intro/GameIntroScript.h"

using namespace engine;

namespace game {

namespace {

void AddToScene(SceneObject& world) { GameIntroScript::AddViewTo(world); }

const RegisterRoom room("story", {.simulations = {SimulationOrigin::MainSimulation}, .addToScene = AddToScene});

}   // namespace

}   // namespace game
