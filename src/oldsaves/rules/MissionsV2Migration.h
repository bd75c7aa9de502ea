#pragma once

#include "missions/rules/MissionData.h"

namespace game {

struct Mission;

// The main simulation once had one list of missions, and its chapters have grown since. This carries a save over from
// that list, once, and at every load catches up with the missions that the save didn't know.
namespace MissionsV2Migration {

void Run(bool saveHasChapters);

void MigrateLegacyMissions(const std::vector<Mission>& legacy, MissionsV2::Unit& unit);
// Missions that were added in a part that the player has already passed count as collected, without their prizes.
void CompleteInsertedMissions(MissionsV2::Unit& unit);

// The places of the longest run of keys that both lists have in the same order.
std::vector<std::pair<size_t, size_t>> AlignInOrder(const std::vector<std::string>& legacy,
                                                    const std::vector<std::string>& v2);

// What a mission asks for first; "" and 0 for one that asks for nothing.
const std::string& ReqItemId(const MissionsV2::Mission& mission);
double ReqAmount(const MissionsV2::Mission& mission);

void MarkChapterCompleted(const MissionsV2::Chapter& chapter);

}   // namespace MissionsV2Migration

}   // namespace game
