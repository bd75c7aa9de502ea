#include "core/Room.h"
#include "story/photo/PhotoManager.h"

namespace game {

// The gardens themselves come in through the GardenLoader.
static const RegisterRoom room("gardens",
                               {.simulations = {SimulationOrigin::MainSimulation}, .addToHud = PhotoManager::AddTo});

}   // namespace game
