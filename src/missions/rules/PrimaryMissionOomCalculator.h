#pragma once

#include "missions/rules/PrimaryMissionRuntime.h"

namespace game {

struct Mission;

// Rates missions by the order of magnitude of what they cost. A mission is hard when it costs several powers of ten
// more than the one before it on its track.
class PrimaryMissionOomCalculator {
public:
    using DifficultyLevel = MissionsV2::DifficultyLevel;
    enum class OomSource { NodeCost, StatAmount, GeneratorGroup, DecodeUnlock };

    struct MissionInput {
        std::string Key;
        double Amount = 0;
        bool isPhoto = false;
        MissionsV2::TreeType TreeType = MissionsV2::TreeType::ZEZ;

        static MissionInput FromMission(const Mission& mission);
        static MissionInput FromObjective(const MissionsV2::Objective& objective, MissionsV2::TreeType track);
    };

    struct OomValue {
        double Exponent = 0;
        Cry::FieldSelector CurrencyField = Cry::FieldSelector::A;
        OomSource Source = OomSource::NodeCost;

        double ComparableExponent() const;   // on the scale of entropy
        const char* CurrencyLabel() const;   // for whoever edits missions
    };

    // None for what has no price, such as a photo or a reboot.
    static std::optional<OomValue> TryGetMissionOom(const MissionInput& input);
    static DifficultyLevel GetDifficultyLevel(double oomGap, double targetExponent, Cry::FieldSelector currencyField);

    static std::vector<DifficultyLevel> Analyze(std::span<const MissionInput> missions);
    static std::map<const MissionsV2::Mission*, DifficultyLevel> AnalyzeUnit(MissionsV2::Unit& unit);

    // --- For tests and tools

    // Compares only those of the rank's missions that belong to a chapter.
    static DifficultyLevel GetMissionDifficulty(std::span<const Mission> authoredMissions, const Mission& current);
};

}   // namespace game
