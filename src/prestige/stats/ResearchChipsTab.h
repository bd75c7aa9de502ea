#pragma once

namespace game {

// Explains research chips. The chips' tab does so by itself at the player's first visit.
void CreateSimLevelTutorialPopup();

}   // namespace game
