#pragma once

#include "core/Cry.h"
#include "engine/scene/Routine.h"

namespace game {

// Shows the pay for the last world arriving in the bank, where it is already.
engine::Routine StartRecoveryCR(Cry pay);

}   // namespace game
