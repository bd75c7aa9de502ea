#pragma once

#include "engine/base/Ref.h"

namespace game {

// Makes purchases and refusals audible, wherever in the game they happen, for as long as the owner lives.
void SoundPurchases(const engine::Mortal& owner);

}   // namespace game
