#pragma once

#include "core/Cry.h"

namespace game {

// Somebody who plays the main simulation, without a screen: taps, follows the missions, takes every new thing, buys
// what soon pays off, and reboots reality when the game recommends it.
class SomebodyWhoPlays {
public:
    double tapsPerSecond = 2;
    double secondsPlayed = 0;

    // They go through the breach, unless they are to wait before one of its steps.
    enum class Step { Validation, Repair, Rock, Shard, None };
    Step waitsBefore = Step::None;
    bool IsWaiting() const { return waitsBefore != Step::None && DueStep() == waitsBefore; }

    void PlayOneSecond();
    void StayAway(double seconds);   // and take what that has earned

private:
    void Tap();
    void Research(double seconds);
    void FollowMissions();
    static Step DueStep();
    void FollowStory();
    void CatchPrizeFor(std::string_view statistic);
    // Both buy, and answer how long the next new thing will take.
    double TakeWhatIsNew(const Cry& income);
    void Invest(const Cry& income, double untilNext);

    bool WantsToReboot(double untilNext) const;
    void BeginNextWorld();
    bool FollowSuggestion();   // false when it bought nothing

    double nextPrize = 0;
};

void PlayAhead(double seconds, SomebodyWhoPlays::Step until = SomebodyWhoPlays::Step::None);

}   // namespace game
