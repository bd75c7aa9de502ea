// The Beyond: the simulation of the solar system and the stars.

#include "core/Room.h"
#include "game/rules/AstronomyClaim.h"

namespace game {

namespace {

const RegisterRoom room("beyond", {.simulations = {SimulationOrigin::Beyond},
                                   .store = [](SaveFile&) { SaveAstronomyClaimTime(); }});

}   // namespace

}   // namespace game
