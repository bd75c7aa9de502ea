#pragma once

namespace game {

// Tells what research chips are. Their tab does so by itself for a player who hasn't been told.
void CreateSimLevelTutorialPopup();

}   // namespace game
