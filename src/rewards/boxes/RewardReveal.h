#pragma once

#include "engine/scene/Routine.h"
#include "rewards/rules/LootboxResult.h"

// Tells the player what was won, one thing at a time. Each step waits for a tap on "reward", or for Enter or Space.
namespace game {

class PrizeCutsceneBase;
class UIDecisionPanel;

// Shows currencies, then cards, then fragments, and at last a summary if there was more than one thing. The player can
// skip to the summary. With a stage the rewards appear in front of it, large and without a panel.
engine::Routine RevealRewards(LootboxResult won, int boxes = 1, engine::Ref<PrizeCutsceneBase> stage = {});
// The summary alone, for a player who skips the rest.
engine::Routine CollectAllRewards(LootboxResult won, int boxes = 1);

engine::Routine RevealCard(CardAward award, engine::Ref<PrizeCutsceneBase> stage = {});
UIDecisionPanel& ShowCardPanel(const CardAward& award, bool isFirst = true);

}   // namespace game
