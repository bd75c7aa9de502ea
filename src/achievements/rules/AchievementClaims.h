#pragma once

#include "rewards/rules/Grants.h"

namespace game {

class ItemInfo;

// What the achievement tab lists and counts, and what a claim pays.
namespace AchievementClaims {

// The sections in the order of the tab.
enum class Section { Story, Life, Civ, Other, Secret, Badge, Supporter, Legacy, Narrator };

// The section in which the item's tile stands; none for an item without a tile.
std::optional<Section> SectionOf(const ItemInfo& item);
// Whether the running simulation shows the section. The supporters' section also needs a supporter's achievement.
bool IsShownHere(Section section);

struct Counts {
    int total = 0, active = 0;   // how many there are, and how many of them are claimed
    int earnedHere = 0;          // tiles whose achievement the player has, also those that aren't counted
    int readyToUnlock = 0, supporterUnlocked = 0;
    bool operator==(const Counts&) const = default;
};
Counts Count();
// Whether the running simulation has a tile by which the achievement can be claimed now.
bool WaitsHere(const ItemInfo& item);
// The first achievement that waits to be claimed, or null.
ItemInfo* FirstUnclaimed();
// Writes the counts into the statistics of the running simulation.
void GetAchivementCount();

// The singularity and the terraforming of Mars: they pay most, and their Varadodiz are all the show.
bool IsGreat(const ItemInfo& achievement);
int RewardOf(const ItemInfo& achievement);   // in Varadodiz
// Marks the achievement as claimed, pays and saves. Returns what was paid: 0 if it is locked or was claimed before.
int Claim(ItemInfo& achievement, Grant::Origin origin = {});
int ClaimAll(Grant::Origin origin = {});   // claims all that are earned

}   // namespace AchievementClaims

}   // namespace game
