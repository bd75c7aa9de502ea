#pragma once

#include "prestige/rules/AscensionCanisters.h"

namespace game {

// Two panels that no dashboard has. The gallery shows them.

// A bank that pays by ranks while it is shown: see AscensionBank.
void AddRankBank(engine::SceneObject& column, AscensionCanisters::Type type);
// The missions of the singularity shards, those that are complete last.
void AddSingularityStore(engine::SceneObject& column);

}   // namespace game
