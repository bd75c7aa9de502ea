#pragma once

namespace game {

// Buys what the level opens that the present run is worth, along with all that it needs, and splits the chips of that
// level anew.
void UnlockUpToEstimatedLevel();

}   // namespace game
