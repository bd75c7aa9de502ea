#pragma once

#include "core/BigNumber.h"

namespace game {

// The clock of the time chambers. It ticks while a run of the main simulation lasts, whether it is played or not; each
// tick counts as ten seconds, however short it was made.
class TimeChamberClock {
public:
    static constexpr double BaseIntervalSeconds = 10;

    static double IntervalSeconds();   // seconds of one tick, at least 1
    static double ElapsedSeconds();    // seconds of this run
    static double CompletedIntervals() { return std::floor(ElapsedSeconds() / IntervalSeconds()); }
    static double Seconds() { return CompletedIntervals() * BaseIntervalSeconds; }
    static float IntervalProgress() { return float(std::fmod(ElapsedSeconds() / IntervalSeconds(), 1)); }

    // The seconds that a chamber of so many ticks holds.
    static double DurationSeconds(double targetIntervals) { return targetIntervals * BaseIntervalSeconds; }
    // The seconds until a chamber of so many ticks is full: since the run began, and from now. A run that began with
    // some seconds in its chambers (ChronosUpgradeSystem::PreloadSeconds) needs fewer.
    static double FillSeconds(double targetIntervals, double preloadSeconds) {
        return std::max(0.0, targetIntervals - preloadSeconds / BaseIntervalSeconds) * IntervalSeconds();
    }
    static double RemainingSeconds(double targetIntervals, double preloadSeconds) {
        return std::max(0.0, FillSeconds(targetIntervals, preloadSeconds) - ElapsedSeconds());
    }
};

// An upgrade that grows stronger with the time that its run lasts, up to a limit.
struct TimeChamber {
    enum class Kind { Entropy, Idea, Metabit, Knowledge };

    std::string_view id;
    Kind kind;
    int hours;   // hours until the chamber is full; 0 if it never is
    // How the chamber grows in a second: by a fixed amount and by a factor. The latest chambers have 0 and 1 here,
    // since the tree says what they multiply by.
    double flat, exp;
    double maxBase;   // the limit, before it is raised

    static const TimeChamber* Find(std::string_view id);   // null for anything else

    bool GrowsWithTime() const { return flat > 0; }
    double Max() const;                         // the limit
    double FactorAfter(double seconds) const;   // the factor that the chamber gives

    // Ticks until the chamber with this id is full. One that the table doesn't know never is.
    static double MaxTicks(std::string_view id);
    static constexpr double NEVER = 999999999;

    // By how much upgrades and research raise the limits of a kind. A chamber still takes as long to fill.
    static double GetTimeChamberBoost(Kind kind);
    static double ResearchedBoost(Kind kind);     // the part of the boost that research gives; for entropy and ideas
    static constexpr double COMPILER_BOOST = 4;   // what each step adds for metabits and knowledge
};

}   // namespace game
