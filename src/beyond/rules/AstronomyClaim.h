#pragma once

namespace game {

// When the player can next collect a mission in the Beyond, as a named timer: the other simulations show a dot once it
// is over. Worked out with every save that is made in the Beyond.
inline constexpr const char* AstronomyClaimTimer = "BeyondAstronomyClaim";
void SaveAstronomyClaimTime();
bool IsAstronomyClaimDue();

}   // namespace game
