#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"

namespace game {

class GardenObject;
class ItemInfo;
struct Purchase;

// The show for an item that is bought for the first time: the HUD leaves, the camera stands before the new thing as it
// appears, and a card names it. The show decides nothing that counts.

// The values in which the reveal of a state manager differs from that of a spawner. Times are in seconds.
struct NewLifeTiming {
    double hudLeaves, cardWaits, cameraReturns;
    bool growsIn = false;   // the life grows while the sparks fly, instead of dissolving in before them
};
constexpr NewLifeTiming REVEAL_IN_PLACE{0.8, 1.5, 1}, REVEAL_IN_WATER{1, 3.5, 2, true};

struct RevealDetails {
    engine::Ref<GardenObject> life{};   // the new life, if it is known beforehand
    std::string overrideName{};         // the name on the card
    bool isPatient = false;             // waits until the player has time; for what they didn't buy by hand
};

bool IsNewLife(const Purchase& purchase);   // true once for each item in a save
// Whether the item is new, and the player is there to see it. In the main simulation that counts for purchases of
// nanobots, too.
bool DeservesReveal(const Purchase& purchase);

// `spawnLife` is called when the garden is shown, and returns the object at which the camera looks. While another
// reveal runs, new life gets none, and just stands in its garden.
using SpawnLifeFunction = std::function<GardenObject*()>;
void StartReveal(ItemInfo& item, GameViewID garden, NewLifeTiming timing, SpawnLifeFunction spawnLife,
                 RevealDetails details = {});

// Raised when a reveal has run to its end, and the player has input and HUD again.
inline engine::Event<ItemInfo&> OnRevealEnded;

// The answer of a garden object to its reveal, such as a rocket that lifts off.
struct IRevealListener {
    virtual void OnRevealed() = 0;
};

// -- Steps that the ending of the dinosaurs shares
constexpr float NewLifeOrbitSpeed = 0.05f;
void PlaySoundEffectForUnlock(std::string_view itemID);
// Selects new life, puts the camera before it, and lets the sparks fly a moment later.
void PresentNewLife(GardenObject& life);

}   // namespace game
