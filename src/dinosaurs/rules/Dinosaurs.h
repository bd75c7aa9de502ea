#pragma once

#include "engine/base/Color.h"
#include "engine/base/Lasting.h"

namespace game {

// The dinosaur simulation without its screen: how it starts, dies out and begins again.
namespace Dinosaurs {

constexpr int LAST_RANK = 50;

inline engine::Lasting<bool> bIsLounge = false;   // true while the player is in the lounge, and only looks

// Puts a loaded save right, before anybody reads its rank.
void Start();

// In rank 1 the player learns one thing after the other: a card waits for the herds that it needs.
void ApplyNeedsOfRank();

// The results of an extinction, for the show that follows it.
struct Extinction {
    int animals = 0;   // how many animals have lived
    int rank = 0;      // the rank that was reached
};
// Counts the animals, grants the geode of the old rank, begins the next one and saves.
Extinction RankUp();
int CalNumOfAnimalsThatExisted();

// The rank whose story the player hasn't heard to the end, also if the game ended before that; 0 if there is none.
int UntoldRank();
void EndStory();

bool AreMissionsDone();   // whether enough missions are done for the next rank
bool CanPrestige();
void ResetProgressDinoPrestage();   // leads to rank 1 and one prestige more; saves
void ResetProgress();               // leaves the simulation as if the player had never been here; saves

// Whether a rank lies beyond the last one that its run had in earlier versions, where early runs had fewer than fifty.
bool IsAtEndOfRanks(int rank, int prestige);

engine::Color GetRankColor(int prestige = -1);   // -1 stands for the player's own prestige

}   // namespace Dinosaurs

}   // namespace game
