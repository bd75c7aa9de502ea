#pragma once

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "support/worlds/Chapters.h"
#include "support/worlds/Experiment.h"

namespace game {

// Gives the player the first so many shards, with their holders claimed.
inline void OwnShards(int count) {
    for (const auto& holder : PredictionMatrix::HolderDefinitions().first(size_t(count))) {
        ItemInfo& shard = ItemInfo::FindItem(holder.SectionItemId);
        shard.SetOwned(1);
        shard.dVar4 = 1;
    }
    PredictionMatrix::UnlockEligibleHolders();
}

inline void SetPrediction(PredictionMatrixUnitType unit, int level, int refinements = 0) {
    PredictionMatrixResearchManager::SetLevel(unit, level, refinements);
    research().RefreshAfterBetaTimeJump();
}

// Begins the chapter of the reusable rocket, and gives the player the price of its shard.
inline void StandBeforeTheFirstShard() {
    FinishTheExperiment();
    PassTheBreach();
    PlayChaptersUpToTheEndOf("item_the_future");
    primaryMissions()->EndChapter(MissionsV2::TreeType::FUTURE);
    for (const char* id : {"t_space_station", "t_commercial_space"}) ItemInfo::FindItem(id).SetOwned(1);
    Calculator::GivePayment("k_future_space"_item->cost() * 1.5);
}

}   // namespace game
