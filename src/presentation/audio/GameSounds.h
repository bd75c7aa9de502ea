#pragma once

#include "engine/base/Ref.h"

namespace game {

// Purchases and refusals can be heard, wherever in the game they happen, for as long as the owner lives.
void SoundPurchases(const engine::Mortal& owner);

}   // namespace game
