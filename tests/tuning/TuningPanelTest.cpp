/*
 * Works the developer panel through its buttons in a fully opened game and checks the switches,
 * speeds and ranks that they set. The mode has to be overridden before the game opens, since it
 * decides whether the panel and tuner exist. Most tests then tap a path of buttons by name and let
 * frames pass until the effect appears. The last two play a long stretch ahead to reach a late
 * part of the story.
 */
#include <gtest/gtest.h>

#include "boosts/rules/Boost.h"
#include "chamber/rules/FutureBreach.h"
#include "core/Constants.h"
#include "core/Settings.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "research/rules/PredictionMatrix.h"
#include "support/WholeGame.h"
#include "tuning/panel/AutoSimMenu.h"
#include "tuning/panel/TuningUI.h"
#include "tuning/rules/live/Tuner.h"
#include "tuning/rules/live/TuningTime.h"

using namespace engine;
using namespace game;

namespace {

class TuningPanel : public WholeGame {
protected:
    void OpenForDevelopers() {
        OverrideSetting("mode", "DEBUG");
        Open();
        OpenTree();
    }
    // A failed assertion here leaves only this helper, and the calling test goes on. Pressing the
    // same path a second time turns the automation off again.
    void PressAutoSim() {
        for (const char* name : {"tuning", "Automation", "AutoSim"}) ASSERT_TRUE(Tap(name)) << name;
    }
    // Adds up seven flags, so 7 means all are on and 0 means all are off. A sum between them shows
    // that a press reached only some.
    static int SwitchesOn() {
        return TuningSwitches::isFullAuto + TuningSwitches::buysAll + DebugAutomation::reBuyModeEnabled +
               Constants::SkipCutscenes + Constants::AutoClaimMissions + ADBoostButton::isBoosted() +
               PredictionMatrix::isAutomated;
    }
    // Checks before each frame and gives up after 2000 frames of a tenth of a second, so a
    // condition that never comes true fails instead of hanging.
    void WaitUntil(const std::function<bool()>& isSo) {
        for (int frame = 0; !isSo(); ++frame, Frame(0.1)) ASSERT_LT(frame, 2000);
    }
    void ComeBackAfter(Duration away) {
        "item_amino_acid"_item->SetOwned(5);
        // The clock jumps with no frames played, which is what an absence looks like. The frames
        // after it let the game notice and offer the income.
        clock.PassUtc(away);
        Pass(3, 0.1);
    }
};

}   // namespace

TEST_F(TuningPanel, PlayersHaveNeitherItNorTheButtonThatPlaysAnAbsence) {
    Open();
    OpenTree();
    EXPECT_FALSE(TuningUI::instance || Tuner::instance);
    ComeBackAfter(3600_s);
    // The offer itself is shown, as the next tap proves, but without the developers' button.
    EXPECT_FALSE(Tap("Automate"));
    EXPECT_TRUE(Tap("take income"));
}

TEST_F(TuningPanel, AutoSimPlaysThroughARebootUntilItIsPressedAgain) {
    OpenForDevelopers();
    PressAutoSim();
    EXPECT_EQ(SwitchesOn(), 7);
    // Leaves the rank 600 seconds short of the hour from which a full run may reboot, so the wait
    // below stays within its frames.
    MissionController::GetMissionController()->currentRank().tuningElapsed = 3000;
    WaitUntil([] { return Calculator::HasPrestigedMainSim() && "item_dna"_item->OwnsAnyAmountOf(); });
    EXPECT_TRUE("a_entrobit_compiler"_item->OwnsAnyAmountOf());
    EXPECT_GT(*Constants::DEBUG_TIME_SCALE, 1);

    // The second press needs the screen back, so it waits until the reboot has left the stage
    // ready.
    WaitUntil([] { return Tuner::instance->stage->IsReady(); });
    PressAutoSim();
    EXPECT_EQ(SwitchesOn(), 0);
    EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 1);
    ASSERT_TRUE(Tap("Close tuning"));
    EXPECT_FALSE(TuningUI::instance || Tuner::instance);
}

TEST_F(TuningPanel, SuperSpeedWaitsForAYes) {
    OpenForDevelopers();
    TuningTime::ApplyDebugTimeScale(600);
    // NO comes first because a YES is remembered and no later question would appear. The second
    // tap, made while the question is open, must not raise the speed either.
    for (auto [answer, speed] : {std::pair{"NO", 600}, {"YES", 6000}}) {
        Tap("faster");
        Tap("faster");
        EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 600);
        ASSERT_TRUE(Tap(answer));
        EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, speed);
    }
    Tap("slower");
    Tap("faster");
    EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 6000) << "it asks only once";
}

TEST_F(TuningPanel, ASpeedThatSpoilsTheDataHasAWarningOfItsOwn) {
    OpenForDevelopers();
    // Starts above the speed of the first warning, so the question that appears here is the one
    // for the last step.
    TuningTime::ApplyDebugTimeScale(60000);
    Tap("faster");
    EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 60000);
    ASSERT_TRUE(Tap("YES"));
    EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 600000);
}

TEST_F(TuningPanel, RaisesAndResetsEachRank) {
    using enum TuningRanks::Sim;
    OpenForDevelopers();
    for (const char* name : {"tuning", "Sim Ranks"}) ASSERT_TRUE(Tap(name));
    struct Case {
        std::string row;
        TuningRanks::Sim sim;
        // Rows go back to 0 unless a case says otherwise; the lock goes back to 7.
        double afterReset = 0;
    };
    for (const Case& is :
         {Case{"Lock", Lock, 7}, {"Badges", Event}, {"Dino", Dino}, {"Beyond", Beyond}, {"Reboots", Primary}}) {
        double before = TuningRanks::Of(is.sim);
        for (int press = 0; press < 2; ++press) ASSERT_TRUE(Tap(is.row + " +1")) << is.row;
        EXPECT_EQ(TuningRanks::Of(is.sim), before + 2) << is.row;
        ASSERT_TRUE(Tap(is.row + " Reset")) << is.row;
        EXPECT_EQ(TuningRanks::Of(is.sim), is.afterReset) << is.row;
    }
}

TEST_F(TuningPanel, ItsHandleFollowsADragUpAndDownOnly) {
    OpenForDevelopers();
    auto handle = [] { return RectOf(*FindLoadedObject("tuning handle")).AreaOnScreen().Center(); };
    Vector2 start = handle();
    pointers().Press(LEFT_BUTTON, start);
    auto dragTo = [&](Vector2 place) {
        // Moves in two halves with a frame after each, so the drag is seen under way and not as
        // one jump.
        for (float part : {0.5f, 1.f}) pointers().Move(LEFT_BUTTON, glm::mix(start, place, part)), Frame();
    };
    dragTo(start + Vector2(-200, 100));
    // The 200 to the side are ignored and the 100 along the height are followed.
    EXPECT_NEAR(glm::distance(handle(), start + Vector2(0, 100)), 0, 1);
    dragTo({start.x, -500});
    // A pointer far outside the screen leaves the handle at one percent of the height, where it
    // can still be reached.
    EXPECT_NEAR(handle().y, 0.01 * screen().height, 1);
}

TEST_F(TuningPanel, FastRebootsEndWithItAndComeBackWithIt) {
    OpenForDevelopers();
    for (const char* name : {"tuning", "Automation", "Fast Reboots"}) ASSERT_TRUE(Tap(name));
    EXPECT_TRUE(TuningSwitches::HasFastReboots());
    ASSERT_TRUE(Tap("Close tuning"));
    // Closing the panel suspends the choice without forgetting it, and the new panel below brings
    // it back without a tap.
    EXPECT_FALSE(TuningSwitches::HasFastReboots());
    TuningUI::Spawn();
    EXPECT_TRUE(TuningSwitches::HasFastReboots());
}

TEST_F(TuningPanel, TestersBeginAtTheirOwnSpeed) {
    OverrideSetting("mode", "ALPHA");
    *Constants::ALPHA_TIME_SCALE = 5;
    Open();
    OpenTree();
    EXPECT_EQ(*Constants::DEBUG_TIME_SCALE, 5);
}

TEST_F(TuningPanel, TheMenuCanStartItsRunByItself) {
    OpenForDevelopers();
    AutoSimMenu& menu = AutoSimMenu::Open();
    menu.StartSoon();
    // The run starts about a second after the call: not yet at 0.9 seconds, but with a round
    // played by 1.4.
    Pass(0.9, 0.1);
    EXPECT_FALSE(menu.run.IsActive());
    Pass(0.5, 0.1);
    EXPECT_GT(menu.run.round, 0);
}

TEST_F(TuningPanel, PlaysAnHourAhead) {
    OpenForDevelopers();
    Tap("tuning");
    ASSERT_TRUE(Tap("1 HR"));
    // The run is spread over many frames, so the time played can be judged only when it has ended.
    WaitUntil([] { return !Tuner::instance->debugAutomation.IsActive(); });
    EXPECT_GE(TimeManager::instance().totalTimePlayed, 3600_s);
    EXPECT_TRUE("item_sponge"_item->OwnsAnyAmountOf());
}

TEST_F(TuningPanel, AnAbsenceIsPlayedInThePlaceOfItsIncome) {
    OpenForDevelopers();
    ComeBackAfter(900_s);
    // Taken after the return, so that only the time played by the automation is counted below.
    Duration played = TimeManager::instance().totalTimePlayed;
    BigNumber pending = TimeManager::instance().OfferedIncome()->amount.a;
    ASSERT_TRUE(Press("Automate"));
    // The offered income must not be paid as well, or the absence would count twice.
    EXPECT_LT(Calculator::bank().a, pending);
    EXPECT_TRUE(Constants::SkipCutscenes);
    // This switch is on while the absence is played, so its going off marks the end.
    WaitUntil([] { return !Constants::SkipCutscenes; });
    EXPECT_TRUE("item_dna"_item->OwnsAnyAmountOf());
    // The 900 seconds away are played as at most 60 seconds of game time.
    EXPECT_NEAR((TimeManager::instance().totalTimePlayed - played).Seconds(), 30, 30);
    EXPECT_FALSE(TimeManager::instance().OfferedIncome());
    Pass(0.6);
    EXPECT_TRUE(Tap("w_ok"));
}

using PlayThroughTheCrash = TuningPanel;

TEST_F(PlayThroughTheCrash, AJumpAheadEndsBeforeTheStepThatItWasGiven) {
    OpenWithoutScene();
    // The steps are taken in one continuing game, each from where the last one stopped, so a miss
    // has to end the test.
    for (BreachStep step : {BreachStep::Validation, BreachStep::Repair, BreachStep::Rock, BreachStep::Shard}) {
        // Play stops when the given step is due but not yet done, which is why the check finds
        // that same step.
        PlayAhead(1e8, step);
        ASSERT_EQ(DueBreachStep(), step);
    }
}

TEST_F(PlayThroughTheCrash, TheMenusRunDoesItInTheRunningGame) {
    OpenWithoutScene();
    // Covers the long way without a scene, so the visible game opens close to the crash.
    PlayAhead(1e8, BreachStep::Validation);
    Close();

    OpenForDevelopers();
    AutoSimComplete& run = AutoSimMenu::Open().run;
    Frame();
    ASSERT_TRUE(Tap("start"));
    // Waiting for a fish as well shows that the run carries on after the breach and doesn't stop
    // at it.
    WaitUntil([] { return FutureBreach::IsPostFutureBreach() && "item_fish"_item->OwnsAnyAmountOf(); });
    ASSERT_TRUE(Tap("stop"));
    EXPECT_FALSE(run.IsActive() || Constants::SkipCutscenes);
}
