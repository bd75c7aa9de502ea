/*
 * Tells the same two stories of a changed system clock for each wait in a table. ForEachWait opens
 * the world that the wait belongs to, runs the story and kills the game again. The story changes
 * the clock through SetClock, which either lets the running game notice it or saves, ends and
 * reopens the game around the change.
 */
#include "beyond/rules/DispatchManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "rewards/rules/DailySynthesis.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"
#include "stores/rules/Synthesizer.h"
#include "support/WholeGame.h"
#include "support/worlds/Predicting.h"

using namespace engine;

namespace game {

namespace {

using enum SimulationOrigin;

// What the player waits for: how it begins, and the seconds that are left.
struct Wait {
    const char* what;
    SimulationOrigin simulation;
    void (*begin)();
    double (*left)();
};

void TakeGeode() {
    LootboxOffers::Take(*LootboxInfo::Find("stone"), {LootboxOffers::Way::Nothing, LootboxOffers::Turn::First});
}

void BeginResearch() {
    OwnShards(5);
    research().CancelResearch();
    SetPrediction(PredictionMatrixUnitType::Entropy, 50, 9);
    research().TryStartResearch(PredictionMatrixUnitType::Entropy);
}

void RechargeNanobots() {
    boostTimer().state = BoostTimerStates::COOLDOWN;
    boostTimer().RewardSucess(false);
}

// The lambdas capture nothing and so turn into plain function pointers, which lets the table be
// constexpr. Each last entry gives its time in seconds as a double, whatever the rules behind it
// count in.
constexpr Wait WAITS[] = {
    {"geode", Dinosaurs, TakeGeode, [] { return LootboxOffers::TimeLeft().Seconds(); }},
    {"nanobots", Dinosaurs, RechargeNanobots,
     [] { return TimerManager::GetRemainingTime("nanobot_first_free").Seconds(); }},
    {"synthesizer", MainSimulation, FreeRiduviInit::ResetTimer, [] { return double(FreeRiduviInit::TimeTillMax()); }},
    {"daily synthesis", MainSimulation, [] { DailyRiduviManager::Collect(false); },
     [] { return DailyRiduviManager::TimeLeft().Seconds(); }},
    {"research", MainSimulation, BeginResearch,
     [] { return research().GetRemainingTime(PredictionMatrixUnitType::Entropy).Seconds(); }},
    {"dispatch", Beyond, DispatchBoost::AddResearchBoost, DispatchBoost::SecondsLeft},
};

// 1e8 seconds are a little over three years.
constexpr Duration YEARS = Duration::Seconds(1e8);

class TimersAndClocks : public WholeGame {
protected:
    // Tells a story of every wait twice: in one run of the game, and with the game closed whenever the clock is set.
    void ForEachWait(const std::function<void(const Wait& wait)>& story) {
        for (const Wait& wait : WAITS) {
            for (bool closes : {false, true}) {
                SCOPED_TRACE(fmt::format("{}{}", wait.what, closes ? ", with the game closed" : ""));
                simulation = wait.simulation;
                closesFirst = closes;
                Start();
                story(wait);
                Kill();
                // Puts years between two rounds, so that what this round began lies far behind the
                // clock of the next.
                clock.PassUtc(YEARS);
            }
        }
    }
    void SetClock(Duration change) {
        if (closesFirst) {
            // The save has to come before Kill, and the clock moves while no game runs: the
            // reopened game can learn of the change only by comparing the clock with what was
            // saved.
            ASSERT_TRUE(SaveSystem::SaveGameAndWait());
            Kill();
        }
        clock.PassUtc(change);
        closesFirst ? Start() : LookAtClock();
    }

private:
    void Start() {
        OpenWithoutScene(simulation);
        PredictionMatrixResearchManager::playsWithoutFrames = true;
        LookAtClock();
    }
    // The stories compare with a few seconds of slack, which leaves room for the time that passes
    // here.
    void LookAtClock() { Pass(2.1, 0.1); }

    SimulationOrigin simulation{};
    bool closesFirst = false;
};

}   // namespace

TEST_F(TimersAndClocks, WhatBeganYearsAheadTakesNoLongerThanUsual) {
    ForEachWait([this](const Wait& wait) {
        clock.PassUtc(YEARS);
        wait.begin();
        double whole = wait.left();
        ASSERT_GT(whole, 100);
        // With a whole of 600 s, a plain difference would now give 600 s and the years on top.
        // About 600 must be left instead, then 300 after half of it, and nothing after the other
        // half.
        SetClock(-YEARS);
        EXPECT_NEAR(wait.left(), whole, 5);
        SetClock(Duration::Seconds(whole / 2));
        EXPECT_NEAR(wait.left(), whole / 2, 10);
        // Moves the clock without SetClock, so the wait has to read as over with no frame in
        // between.
        clock.PassUtc(Duration::Seconds(whole / 2));
        EXPECT_LE(wait.left(), 0);
    });
}

TEST_F(TimersAndClocks, AClockThatIsBackForAWhileChangesNothing) {
    ForEachWait([this](const Wait& wait) {
        wait.begin();
        double whole = wait.left();
        clock.PassUtc(Duration::Seconds(whole / 4));
        SetClock(-YEARS);
        // For a whole of 600 s, 150 pass before the clock goes back and 150 while it is back. More
        // than 290 must still be left, so the setback wins nothing, and about 300 once the clock
        // is right again.
        clock.PassUtc(Duration::Seconds(whole / 4));
        EXPECT_GT(wait.left(), whole / 2 - 10);
        SetClock(YEARS);
        EXPECT_NEAR(wait.left(), whole / 2, 15);
    });
}

}   // namespace game
