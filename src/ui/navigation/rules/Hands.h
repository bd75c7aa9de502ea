#pragma once

#include <string>
#include <string_view>

// The device with which the player plays, for texts and pictures that name it: a mouse, a finger or a controller.
namespace game {

void WatchHands();   // to be called in every frame, after all input was taken
bool UsesTouch();

}   // namespace game
