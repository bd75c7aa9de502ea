#include "chamber/rules/SingularityPhase.h"

#include "chamber/rules/ChamberProgress.h"

namespace game {

namespace {

struct Head {
    const char *name, *label;
};
constexpr Head HEADS[] = {{"Dead Ruzizuded", "Default (after crash cutscene)"},
                          {"Singularity Phase 0", "After Future of Space"},
                          {"Singularity_Phase 1", "After Future of Intelligence"},
                          {"Singularity_Phase 2", "After Future of Exploration"},
                          {"Singularity_Phase 3", "After Future of Life"},
                          {"Singularity_Phase 4", "After Future of Earth"},
                          {"Singularity_Phase 5", "Final"}};

}   // namespace

SingularityPhase RuzizudedPhaseModels::Next(SingularityPhase phase) {
    return phase >= Initial && phase < AfterFutureOfEarth ? SingularityPhase(int(phase) + 1) : Final;
}

SingularityPhase RuzizudedPhaseModels::Previous(SingularityPhase phase) {
    return std::clamp(SingularityPhase(int(phase) - 1), Default, AfterFutureOfEarth);
}

std::string RuzizudedPhaseModels::Label(SingularityPhase phase) {
    if (phase == Initial) return "Initial / unpurchased";
    if (AuthoringPhases[HeadIndex(phase)] != phase) return fmt::format("Legacy shard stage {}", int(phase));
    return HEADS[HeadIndex(phase)].label;
}

std::string_view RuzizudedPhaseModels::ChapterEndItemId(SingularityPhase fromPhase) {
    return IsChapterPhase(fromPhase) ? SingularityMissionProgress::ChapterIds[HeadIndex(fromPhase)] : "";
}

size_t RuzizudedPhaseModels::HeadIndex(SingularityPhase phase) {
    return size_t(std::clamp(int(phase), 1, int(AuthoringPhases.size())) - 1);
}

std::string RuzizudedPhaseModels::ResourcePath(SingularityPhase phase) {
    bool hasHead = phase == Initial || AuthoringPhases[HeadIndex(phase)] == phase;
    return hasHead ? fmt::format("{}{}", Folder, HEADS[HeadIndex(phase)].name) : "";
}

std::string RuzizudedPhaseModels::Source(SingularityPhase phase) {
    return ResourcePath(AuthoringPhases[HeadIndex(phase)]);
}

}   // namespace game
