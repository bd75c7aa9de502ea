// The gifts that come once with some purchases.

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "engine/scene/SceneObject.h"
#include "rewards/gifts/OneOffGiftShow.h"
#include "rewards/rules/OneOffGifts.h"

namespace game {

namespace {

const RegisterRoom giftsRoom(
    "gifts", {.simulations = {SimulationOrigin::MainSimulation},
              .start = [](Simulation& simulation) { Calculator::OnItemBought.Connect(&simulation, GiveOneOffGift); },
              .addToScene = [](engine::SceneObject& world) { OnOneOffGift.Connect(&world, ShowOneOffGift); }});

}   // namespace

}   // namespace game
