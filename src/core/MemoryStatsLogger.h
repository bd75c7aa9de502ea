#pragma once

#include "engine/base/Event.h"

namespace engine {
class SceneObject;
}

namespace game {

// Follows the game's memory through a run: one line at each point of interest, in the log and in "memstats.log". It
// also notes how the run ends, so that the next start can tell whether this one was killed.
class MemoryStatsLogger {
public:
    static void Install();   // once in a run, before its first scene

    // A point costs a write of the preferences: it is for transitions and rare events.
    static void LogPoint(std::string_view label);
    // The last point of a run that ended during a sign-in.
    static constexpr std::string_view SIGN_IN = "platform_signin_start";

    // Logs, at the end of a section of code, how long the section took and how much memory was taken meanwhile.
    class TimedSection {
    public:
        explicit TimedSection(std::string label);
        TimedSection(const TimedSection&) = delete;
        ~TimedSection();

    private:
        std::string label;
        double startedAt;
        int64_t allocatedBefore;
    };
    [[nodiscard]] static TimedSection TimeSection(std::string label) { return TimedSection(std::move(label)); }

    // Frees the content that nobody uses any more, and logs the memory.
    static void SweepAndLog(std::string_view reason);
    static void DestroyAndSweepAfterFrame(engine::SceneObject* target, std::string reason);

    static void TrySendPendingAnalytics();

    // For platforms that warn when memory runs short. Linux doesn't.
    static void WarnOfLowMemory();
    inline static engine::Event<> OnLowMemory;

    // --- Called by nobody today

    static void TryLogPoint(std::string_view label);   // warns of an exception in place of throwing it
};

}   // namespace game
