#pragma once

namespace game {

// Beside the sharks' tile stands what brings them: the calendar and, as soon as the player has one, a fin. A press on
// either opens the calendar.
void AddSharkSigns();

}   // namespace game
