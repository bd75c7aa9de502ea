#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The ways in which the dinosaurs, the Beyond and events begin again, and what outlives that. None of these functions
// saves: each is a part of its caller's one step.

// -- The dinosaurs and the Beyond

namespace RankResets {

// Begins the next rank: the tree is empty again and has new missions. Cards, science and the player's items for all
// simulations stay.
void ResetSystemForRank();

// Begins rank 1, with fresh missions. A prestige spares science and the rare and epic cards; otherwise those go, too.
void ResetDinoData(bool isPrestige);

// The event is raised after a reset, before the new missions are taken up.
enum class Kind { RankUp, Prestige, Everything };
inline engine::Event<Kind> OnReset;

}   // namespace RankResets

// -- The whole Beyond, or an event, from its very beginning

// Whether an item keeps its amount.
bool IsSparedByReset(const ItemInfo& item);
// Resets any item: also one that is spared stands still afterwards, has no ranks, and is revealed again.
void ResetRunState(ItemInfo& item);
void KeepOnlyVaradodiz();   // empties the rest of the bank, and of what an absence has earned

}   // namespace game
