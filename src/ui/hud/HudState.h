#pragma once

namespace game {

// How much of the HUD there is: nothing; the banks and the edge of its panel; the panel beside the world; the panel
// over most of it.
enum class HudState : int { Unloaded, Minimized, Split, Maximized };

}   // namespace game
