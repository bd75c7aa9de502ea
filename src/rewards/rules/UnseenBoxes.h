#pragma once

namespace game {

// The save keeps the boxes whose show hasn't ended, so that the player sees their contents after all if the game ends
// before that. The contents themselves are credited when the box is won.
namespace UnseenBoxes {

void ShowAgain();   // those that the last visit to the running simulation has left

}   // namespace UnseenBoxes

}   // namespace game
