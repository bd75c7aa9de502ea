#pragma once

#include "core/GameViewID.h"

namespace game {

class GardenObject;
class ItemInfo;
struct Purchase;

// The show for what is bought for the first time: the HUD leaves, the camera stands before the new thing as it appears,
// and a card names it. Nothing that counts happens in it.

// In seconds.
struct RevealTiming {
    double hudLeaves, cardWaits, cameraReturns;
};
constexpr RevealTiming REVEAL_IN_PLACE{0.8, 1.5, 1}, REVEAL_IN_WATER{1, 3.5, 2};

// Once in a save, if the player is there to see it and no other reveal runs.
bool DeservesReveal(const Purchase& purchase);

// `spawnLife` is called when the garden is shown, and answers what to look at.
void StartReveal(ItemInfo& item, GameViewID garden, RevealTiming timing, std::function<GardenObject*()> spawnLife);

}   // namespace game
