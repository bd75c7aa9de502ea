#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

// Mutagen beyond 2^55 can't grow any more: what is earned is less than its last digit. Such a balance comes back to ten
// millions, and the rest of it is paid in knowledge.
class LegacyMutagenSaveRepair {
public:
    static constexpr int MigrationVersion = 4;
    static constexpr double PrecisionFreezeThreshold = 36028797018963968.0;

    // Answers the version that the save has now. As long as that is below MigrationVersion, the next load tries again.
    static int ApplyMigration(engine::OrderedMap<std::string, std::string>& customVars, int currentMigrationVersion,
                              double maxMutagen);
};

}   // namespace game
