#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

enum class LegacyMutagenMigrationResult {
    AlreadyApplied,
    NoRepairNeeded,
    Repaired,
    DeferredInvalidKnowledge,   // the next load tries again, once the knowledge is a number
    SkippedUnsafeKnowledge,
};

// Mutagen beyond 2^55 can't grow any more: what is earned is less than its last digit. Such a balance comes back to ten
// millions, and the rest of it is paid in knowledge.
class LegacyMutagenSaveRepair {
public:
    static constexpr int MigrationVersion = 4;
    static constexpr double MinimumNormalMutagenEarning = 2;
    static constexpr double PrecisionFreezeThreshold = 36028797018963968.0;

    // `version` is the one that the save has, and becomes the one that it has afterwards.
    static LegacyMutagenMigrationResult ApplyMigration(engine::OrderedMap<std::string, std::string>& customVars,
                                                       int& version, double maxMutagen);

    struct Balances {
        std::string mutagen, knowledge;
    };
    // Nothing if the mutagen isn't frozen, or the knowledge can't take the rest of it.
    static std::optional<Balances> TryCreateRepair(std::string_view rawMutagen, std::string_view rawKnowledge,
                                                   double maxMutagen);

    static bool IsRepairCandidate(double mutagen) {
        return mutagen >= PrecisionFreezeThreshold && mutagen + MinimumNormalMutagenEarning == mutagen;
    }
    static std::optional<double> TryParseFiniteNonNegative(std::string_view rawValue);
};

}   // namespace game
