#pragma once

namespace game {

// The shapes that the semblance goes through. Each has the number of the singularity's level that shows it.
enum class SingularityPhase : int {
    Initial,
    Default,   // broken by the first crash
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

// The order of the phases, and which head belongs to each.
class RuzizudedPhaseModels {
public:
    using enum SingularityPhase;
    static constexpr std::string_view Folder = "nodes/Ruzizuded Phases/";
    // Those with a head of their own.
    static constexpr std::array AuthoringPhases = {Default,
                                                   AfterFutureOfSpace,
                                                   AfterFutureOfIntelligence,
                                                   AfterFutureOfExploration,
                                                   AfterFutureOfLife,
                                                   AfterFutureOfEarth,
                                                   Final};

    static SingularityPhase Next(SingularityPhase phase);
    static SingularityPhase Previous(SingularityPhase phase);
    static std::string Label(SingularityPhase phase);   // for developers

    // A chapter of the future leads on from it.
    static bool IsChapterPhase(SingularityPhase phase) { return phase >= Default && phase <= AfterFutureOfLife; }
    // The chapter that leads on from a phase; "" for none.
    static std::string_view ChapterEndItemId(SingularityPhase fromPhase);

    // Its place among the authoring phases. The first head also stands for the phase before it, the last for all that
    // shards reach.
    static size_t HeadIndex(SingularityPhase phase);
    static std::string ResourcePath(SingularityPhase phase);   // of that head's template
};

}   // namespace game
