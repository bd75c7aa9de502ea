// The sounds and the music of the game.

#include "core/Room.h"
#include "presentation/audio/GameSounds.h"
#include "presentation/audio/SoundPack.h"

namespace game {

namespace {

// The choice of the player is known once the save is read.
void ChooseSoundPack(Simulation&) { Sound_Pack_Manager::instance().GetCurrentSoundPack(); }

const RegisterRoom room("sounds", {.open = SoundPurchases, .start = ChooseSoundPack});

}   // namespace

}   // namespace game
