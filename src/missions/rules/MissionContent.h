#pragma once

#include "core/SimulationOrigin.h"
#include "missions/rules/Mission.h"
#include "missions/rules/MissionData.h"

namespace engine {
class DataFile;
}

// Reads content/missions; the heads of its files say how they are written. Faults are reported with file and line.
namespace game::MissionContent {

// The files are read once. Whoever plays the chapters does so on a copy.
const MissionsV2::MissionData& Chapters();
const RankRule& Ranks(SimulationOrigin simulation);   // empty for a simulation that has no file

// Chapters point at their lines, so the file must outlive them.
std::vector<MissionsV2::Chapter> ReadChapters(const engine::DataFile& file);
RankRule ReadRanks(const engine::DataFile& file);

}   // namespace game::MissionContent
