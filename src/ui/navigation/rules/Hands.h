#pragma once

#include <string>
#include <string_view>

// What the player plays with, for texts and pictures that name it: a mouse, a finger or a controller.
namespace game {

void WatchHands();   // in every frame, after all input was taken
bool UsesTouch();

}   // namespace game
