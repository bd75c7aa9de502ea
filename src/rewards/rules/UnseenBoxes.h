#pragma once

namespace game {

// The save keeps the boxes and cards whose show hasn't ended, so that the player sees them after all if the game ends
// before that. They are credited when they are won.
namespace UnseenBoxes {

void ShowAgain();   // those that the last visit to the running simulation has left

}   // namespace UnseenBoxes

}   // namespace game
