#pragma once

#include "rewards/rules/LootboxResult.h"

// How much a box holds, at the player's rank in the running simulation. Nothing is credited here.
namespace game {

struct LootboxInfo;

// The last rank of the Beyond whose boxes are of the first series.
constexpr int LAST_RANK_OF_SERIES_1 = 17;

bool PassesChance(float chance);

// --- Currencies

std::vector<Cry> GetCurrencyRewards(const LootboxInfo& info);
int GetMinScience(const LootboxInfo& info);
int GetMaxScience(const LootboxInfo& info);   // a roll stays below this amount, unless least and most are equal

// --- Copies of cards

// `generatorID` names the progress bar of a box "beyond_rank_up".
int GetNumCardsInLootBox(const LootboxInfo& info, std::string_view generatorID = "");
int CalculateMesoCardBaseValue(int rank);   // what a rank of the dinosaurs gives, before the box's factor
int GetNumEpicCardsInLootbox(const LootboxInfo& info);
int GetNumRareCardsInLootbox(const LootboxInfo& info);

// Whether the geodes are those of the very first rank. Each of them teaches one thing, by how many missions are
// complete.
bool IsInitialMesoTutorialRank(int rank, int prestige);

// --- Fragments of constellations

bool AreFragmentsUnlocked();
std::vector<CardAward> GiveConstellationRewards(const LootboxInfo& info);   // one award or none

// --- What is won without a box

CardAward GetDispatchConstellationAwards();
CardAward GetDispatchCardReward(ItemInfo& card);
// The prestige card of the running simulation, as it is shown when it reaches this level.
CardAward GetPrestigeAward(int level);

}   // namespace game
