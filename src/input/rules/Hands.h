#pragma once

#include <string>
#include <string_view>

// What the player plays with, for texts and pictures that name it: a mouse, a finger or a controller.
namespace game {

void WatchHands();   // at every input
bool UsesTouch();
std::string_view EndingForHands();   // "_touch", "_pad", or "" for the mouse

// The term itself, or its variant for what the player has last used: with that ending.
std::string TermForHands(std::string_view term);

}   // namespace game
