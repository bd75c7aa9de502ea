/*
 * Lets a single progress bar run for a given time and compares payouts, progress and the science
 * for levels with results worked out by hand. The bar starts half full, and a cycle takes 10 s, or
 * 5 s with a manager. AdvanceProgressBarSystem moves the bar and looks for levels reached;
 * CalculateAddedProgIncome only estimates.
 */
#include <gtest/gtest.h>

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "support/FreshItems.h"

using namespace game;

namespace {

// A dinosaur that pays 3 fossils every 10 seconds.
class ProgressBars : public testing::Test {
protected:
    ProgressBars() {
        bar.running = true;
        bar.progress = 0.5;
    }

    // Must stay above bar: members are built in this order, and the bar has to be registered in
    // the fresh registry.
    FreshItems items{SimulationOrigin::Dinosaurs};
    ItemInfo& bar = ItemInfo::RegisterMe({.type = "dino",
                                          .origin = SimulationOrigin::Dinosaurs,
                                          .category = CategoryType::UPGRADE,
                                          .nodeType = NodeType::PROGRESS_BAR,
                                          .startOwned = 1,
                                          .baseIncomeRate = Cry::MakeF(3),
                                          .dVar3 = 10});

    // Gives the bar a manager, with which it runs on by itself, at twice the speed.
    void Hire() {
        ItemInfo::RegisterMe(
            {.type = "manager", .nodeType = NodeType::MANAGER, .effects = {{"dino", 0}}, .startOwned = 2});
    }
};

}   // namespace

TEST_F(ProgressBars, PayForEveryWholeCycle) {
    struct Case {
        const char* what;
        bool isAutomatic;
        BarTime kind;
        double seconds, payouts, progress;
        bool runsOn;
    };
    for (auto [what, isAutomatic, kind, seconds, payouts, progress, runsOn] : {
             // By hand, 27 s are 2.7 cycles: 0.5 + 2.7 = 3.2 pays three times and stops at 0.2. An
             // ad pays once and leaves the bar empty. With a manager 7 s are 1.4 cycles, so 1.9
             // pays once and leaves 0.9.
             Case{"by hand", false, BarTime::Frame, 4, 0, 0.9, true},
             Case{"by hand, to the end", false, BarTime::Frame, 27, 3, 0.2, false},
             Case{"by hand, during an ad", false, BarTime::Ad, 27, 1, 0, false},
             Case{"automatic", true, BarTime::Frame, 7, 1, 0.9, true},
             Case{"automatic, an hour at once", true, BarTime::Frame, 3600, 720, 0.5, true},
         }) {
        SCOPED_TRACE(what);
        // The manager stays registered for the cases that follow, so those by hand have to come
        // first in the table.
        if (isAutomatic && !ItemInfo::FindItemOrNull("manager")) Hire();
        bar.progress = 0.5;
        bar.running = true;
        Calculator::SetBank({});
        // The estimate is not told the kind of time, so for the ad it still counts all 3 whole
        // cycles.
        EXPECT_EQ(Calculator::CalculateAddedProgIncome(seconds, true).f, 3 * (kind == BarTime::Ad ? 3 : payouts));
        EXPECT_EQ(bar.progress, 0.5) << "an estimate moves nothing";
        EXPECT_EQ(Calculator::AdvanceProgressBarSystem(seconds, kind).f, 3 * payouts);
        EXPECT_EQ(Calculator::bank().f, 3 * payouts);
        EXPECT_NEAR(bar.progress, progress, 1e-9);
        EXPECT_EQ(bar.running, runsOn);
    }
}

TEST_F(ProgressBars, RunFourTimesAsFastInOverdrive) {
    Constants::BOOST_PRODUCTION = 3;
    Calculator::AdvanceProgressBarSystem(1, BarTime::Frame);
    Constants::BOOST_PRODUCTION = 0;
    // A boost of 3 makes 1 + 3 = 4 times the speed: 1 s adds 0.4 to 0.5. The next second, without
    // boost, adds the last 0.1 and completes the cycle.
    EXPECT_NEAR(bar.progress, 0.9, 1e-9);
    EXPECT_EQ(Calculator::AdvanceProgressBarSystem(1, BarTime::Absence), Cry::MakeF(3));
    EXPECT_EQ(Calculator::bank().f, 0) << "the caller pays for an absence";
}

TEST_F(ProgressBars, AwardEachLevelThatIsReachedWhileTheyAreSeen) {
    bar.levels = {10, 25, 50};
    bar.collectionAward = {2, 4, 6};
    bar.hasCollected = {0, 0, 0};
    bar.SetOwned(15);
    // The first look only notes where the bar stands, so level 10, passed before it, brings
    // nothing. Reaching 25 brings 4, and a second look does not bring it again.
    Calculator::CalScience(bar);
    EXPECT_EQ(bar.UncollectedScience(), 0);
    bar.SetOwned(25);
    for (int i = 0; i < 2; ++i) Calculator::CalScience(bar);
    EXPECT_EQ(bar.UncollectedScience(), 4);
}

TEST_F(ProgressBars, AwardALevelToWhoBuysAsManyAtOnce) {
    bar.SetOwned(0);
    // This step at 0 gives the look that later levels are measured against; without it the 10
    // would count as owned from the start.
    Calculator::AdvanceProgressBarSystem(0.1, BarTime::Frame);
    bar.SetOwned(10);
    Calculator::AdvanceProgressBarSystem(0.1, BarTime::Frame);
    EXPECT_EQ(bar.UncollectedScience(), 2);
}
