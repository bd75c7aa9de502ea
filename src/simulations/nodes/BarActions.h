#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"

namespace game {

class ItemInfo;

// What a press on a node or a row does: it applies the rule, plays the sound, and lets amounts float up.
namespace BarActions {

bool Start(ItemInfo& bar);
bool Buy(ItemInfo& bar, int count, bool isLoud);

// Pays the waiting mutagen. The amount rises from a place on the screen.
void CollectAward(ItemInfo& bar, engine::Vector2 screenPoint);

// Takes at most so many ranks that the bar had reached before. Before a rank that is new to the bar, the player is
// asked.
void RankUp(ItemInfo& bar, int most);
inline engine::Event<ItemInfo&> OnRankUpCutsceneWanted;

bool BuyTrophy(ItemInfo& trophy, bool isLoud = true);

// Shows the item where the player is: in the garden if the item lives there, else in the tree.
void Focus(ItemInfo& item, bool bGamepadSource = false);

void PlayVoice(const ItemInfo& item);   // some items have a voice of their own

}   // namespace BarActions

}   // namespace game
