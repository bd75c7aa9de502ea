#pragma once

#include "tuning/rules/AutoSim.h"
#include "tuning/rules/SidePacing.h"

namespace game {

// The player for whom the main simulation is tuned. An AutoSim buys for them what soon pays off, and reboots when the
// game recommends it. Between its rounds they take every new thing, do by hand what missions ask, start the nanobots,
// take levels, follow the prediction matrix and go through the breach. They watch no interlude.
class SomebodyWhoPlays {
public:
    SomebodyWhoPlays();
    ~SomebodyWhoPlays();

    double secondsPlayed = 0, secondsAway = 0;
    double Days() const { return (secondsPlayed + secondsAway) / 86400; }

    // Ends as soon as it is so, and answers whether it is.
    bool Play(double seconds, const std::function<bool()>& isSo = {});
    void StayAway(double seconds);   // and take what that has earned

    // The night, or the hours between two visits of a day; then ten minutes of play.
    bool LookIn(const std::function<bool()>& isSo = {});

    std::function<void()> afterEachStep;

private:
    void PassTime(const SimRound& round);
    void PassElsewhere(double seconds);
    void DoChores();
    void FollowMissions();
    void CatchPrizeFor(std::string_view statistic);
    Cry Income() const;
    void TakeWhatIsNew();
    bool IsWorthIt(const PotentialPurchase& purchase) const;
    bool WantsToReboot() const;

    AutoSim run;
    SidePacing dinosaurs{SimulationOrigin::Dinosaurs}, beyond{SimulationOrigin::Beyond};
    int visits = 0;
    double nextPrize = 0;
    double untilNext = 0;   // seconds until the next new thing can be paid
};

}   // namespace game
