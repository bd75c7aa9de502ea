#pragma once

// Classes call the semblance Ruzizuded.

namespace game {

// The shapes that the semblance goes through. Each has the number of the singularity's level that shows it.
enum class SingularityPhase : int {
    Initial,
    Default,   // the head that the first crash has broken
    AfterFutureOfSpace,
    AfterFutureOfIntelligence,
    AfterFutureOfExploration,
    AfterFutureOfLife,
    AfterFutureOfEarth,
    LegacyShard7,
    LegacyShard8,
    LegacyShard9,
    LegacyShard10,
    Final,
};

// The order of the phases, and the head of each phase.
class RuzizudedPhaseModels {
public:
    using enum SingularityPhase;
    static constexpr std::string_view Folder = "nodes/Ruzizuded Phases/";
    // The phases with a head of their own.
    static constexpr std::array AuthoringPhases = {Default,
                                                   AfterFutureOfSpace,
                                                   AfterFutureOfIntelligence,
                                                   AfterFutureOfExploration,
                                                   AfterFutureOfLife,
                                                   AfterFutureOfEarth,
                                                   Final};

    static SingularityPhase Next(SingularityPhase phase);
    static SingularityPhase Previous(SingularityPhase phase);
    static std::string Label(SingularityPhase phase);   // a name for developers

    // Whether a chapter of the future leads on from the phase.
    static bool IsChapterPhase(SingularityPhase phase) { return phase >= Default && phase <= AfterFutureOfLife; }
    // The chapter that leads on from a phase; "" if there is none.
    static std::string_view ChapterEndItemId(SingularityPhase fromPhase);

    // The place of the phase's head among the authoring phases. The first head also stands for the phase before it, the
    // last for all phases that shards reach.
    static size_t HeadIndex(SingularityPhase phase);
    // The path of the phase's own template; "" for a phase that only shards reach.
    static std::string ResourcePath(SingularityPhase phase);
    static std::string Source(SingularityPhase phase);   // the path of the template that is shown
};

}   // namespace game
