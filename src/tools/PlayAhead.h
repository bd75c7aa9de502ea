#pragma once

namespace game {

// Somebody plays the main simulation for so many seconds: taps now and then, and buys what is worth it.
void PlayAhead(double seconds);

}   // namespace game
