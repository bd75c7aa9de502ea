#pragma once

namespace game {

// Fails the test if something stands in the way of what the player is to see or read now. Asked in each frame.
void ExpectNothingInTheWay();

}   // namespace game
