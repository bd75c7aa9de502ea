#pragma once

namespace game {

class Simulation;

// What the economy needs of the tutorials, whether or not anybody sees them.
namespace TutorialGifts {

constexpr double COMPILER_METABITS = 3, FLUX_HOURS = 0.25, FLUX_VARADODIZ = 10, FIRST_LOGITS = 5;

void Start(Simulation& simulation);

// The time flux and the Varadodiz of its tutorial are promised with the purchase that starts it, since a player who
// closes the game after that doesn't see the tutorial. They are paid when the flux works and when they claim the
// Varadodiz, or at the next visit.
void PromiseFlux();
void GiveFlux();
void GiveFluxVaradodiz();

// Opens the store of logits with its gift, once for a save and only after a reboot. The caller saves.
void OpenLogitStore();
// True once after the store was opened in this simulation: the player is still to be told.
bool TakeLogitNews();

}   // namespace TutorialGifts

}   // namespace game
