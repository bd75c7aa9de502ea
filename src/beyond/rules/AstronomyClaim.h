#pragma once

namespace game {

// Sets AstronomyClaimTimer, with every save that is made in the Beyond.
void SaveAstronomyClaimTime();

}   // namespace game
