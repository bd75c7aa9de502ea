#pragma once

#include "engine/base/Event.h"

namespace game {

// How the dinosaurs and the Beyond begin again. Neither function saves: each is a part of its caller's one step.
namespace RankResets {

// The next rank: the tree is empty again and has new missions. Cards, science and what the player owns across all
// simulations stay.
void ResetSystemForRank();

// Rank 1, with fresh missions. A prestige spares science and the rare and epic cards; otherwise those go, too.
void ResetDinoData(bool isPrestige);

// After either, before the new missions are taken up.
enum class Kind { RankUp, Prestige, Everything };
inline engine::Event<Kind> OnReset;

}   // namespace RankResets

}   // namespace game
