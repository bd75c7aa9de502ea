#pragma once

#include "missions/rules/MissionData.h"

namespace game {

enum class TerminusNodeState : int { Inactive, Undiscovered, InProgress, Complete };

// Tells for each glitch of the terminus chamber how far the missions behind it are.
class TerminusChamberProgress {
public:
    struct Mapping {
        std::string_view GlitchId;
        MissionsV2::TreeType Track;
        std::string_view ChapterId;
        std::string_view MissionId{};   // "" for the whole chapter
    };
    static std::span<const Mapping> NodeMappings();

    using Report = std::function<void(const std::string&)>;
    // A mapping that names no missions of the unit is reported, and its glitch stays inactive.
    explicit TerminusChamberProgress(const MissionsV2::Unit& unit, Report reportMissing = {},
                                     std::span<const Mapping> mappings = NodeMappings());

    TerminusNodeState GetState(std::string_view glitchId) const;

private:
    void ReportIfInconsistent(std::string_view glitchId, const MissionsV2::Mission& mission) const;

    Report reportMissing;
    std::map<std::string_view, std::vector<const MissionsV2::Mission*>> sources;
    mutable std::set<const MissionsV2::Mission*> reportedInconsistent;
};

// How far the singularity is, from 0 to 100: each of its five phases is a chapter of the future.
class SingularityMissionProgress {
public:
    static constexpr std::array<std::string_view, 5> ChapterIds = {
        "k_reusable_rocket", "k_artificial_intelligence", "k_lunar_base", "k_augmented_human", "k_earth_optimization"};
    static float GetPercent(const MissionsV2::Unit* unit, int phase);
};

}   // namespace game
