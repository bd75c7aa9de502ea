#pragma once

#include "tuning/rules/autosim/AutoSim.h"

namespace game {

// The player for whom the main simulation is tuned. An AutoSim buys for them what soon pays off, and reboots when the
// game recommends it. Between its rounds they take every new thing, do by hand what missions ask, start the nanobots,
// take levels, follow the prediction matrix and go through the breach. They watch no interlude. All clocks go with
// them.
class SomebodyWhoPlays {
public:
    SomebodyWhoPlays();

    double secondsPlayed = 0;
    double glance = 5;                  // seconds after which they look around again, at the latest
    bool buysTheDearestFirst = false;   // and follows the engine's star only with what is left

    void Play(double seconds);
    // Buys old generators, which earn little but are counted by upgrades. The last fifty that the player could pay are
    // too dear for that.
    static void SpendSmallChange();

    std::function<void()> afterEachStep;

private:
    void PassTime(const SimRound& round);
    void DoChores();
    void FollowMissions();
    void CatchPrizeFor(std::string_view statistic);
    Cry Income() const;
    void TakeWhatIsNew();
    bool IsWorthIt(const PotentialPurchase& purchase) const;
    bool WantsToReboot() const;

    AutoSim run;
    double nextPrize = 0;
    double untilNext = 0;   // seconds until the next new thing can be paid
};

}   // namespace game
