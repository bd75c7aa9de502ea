/*
 * Runs the whole game to see that life goes on while a panel holds the time scale at 0. The
 * fixture opens the game and the tree and owns enough to earn; a test then opens a panel, lets
 * time pass and compares bank, timers or labels with what they were. Two kinds of time matter
 * here: Pass plays frames, while PassUtc moves the clock alone, as when the device sleeps.
 */
#include "economy/LifeTime.h"

#include "economy/BoostTime.h"
#include "economy/TimeChambers.h"
#include "economy/TimeManager.h"
#include "engine/canvas/Label.h"
#include "menu/saves/UISaveParentPanel.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "support/WholeGame.h"
#include "support/worlds/Predicting.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace engine::literals;

namespace game {

namespace {

class BehindAPanel : public WholeGame {
protected:
    BehindAPanel() {
        Open();
        OpenTree();
        "item_amino_acid"_item->SetOwned(1000);
        Pass(3);
    }

    static void OpenPanel() {
        // The assertion makes sure that the panel really stops the time scale, without which these
        // tests would prove nothing. A failed ASSERT leaves this function but not the test that
        // called it.
        ui().ShowDecisionPanel({.bodyText = "w_ok"});
        ASSERT_EQ(clocks().TimeScale(), 0);
    }
};

}   // namespace

// Everything that counts time agrees, whether a panel is open or not.
TEST_F(BehindAPanel, LifeEarnsWhatItEarnsWithoutOne) {
    OwnShards(1);
    AutomationManager::GetNanobotItem(0)->SetOwned(1);
    std::vector<std::pair<const char*, std::array<double, 2>>> passed = {
        {"entropy", {}}, {"the nanobots' run", {}}, {"research", {}}, {"missions", {}}, {"chambers", {}}};
    // Both rounds start from the same boost, nanobot run and research, so that their gains can be
    // compared. hasPanel also serves as the index, 0 without a panel and 1 with it.
    for (bool hasPanel : {false, true}) {
        BoostTime::Current().Restart(0.5);   // the boost is over in the middle of the time
        boostTimer().ResetTimerToActive(false);
        boostTimer().Trigger();
        SetPrediction(PredictionMatrixUnitType::Entropy, 9);   // the next level takes longer than this test
        research().TryStartResearch(PredictionMatrixUnitType::Entropy);
        Pass(0.1);
        auto now = [] {
            // The nanobots' timer and the research count down. They are negated so that progress
            // is a rise for all five.
            return std::array{Calculator::bank().a.ToDouble(), -boostTimer().timer,
                              -research().GetRemainingTime(PredictionMatrixUnitType::Entropy).Seconds(),
                              MissionController::GetMissionController()->currentRank().tuningElapsed.ToDouble(),
                              TimeChamberClock::ElapsedSeconds()};
        };
        if (hasPanel) OpenPanel();
        auto before = now();
        Pass(60);
        auto after = now();
        for (size_t i = 0; i < passed.size(); ++i) passed[i].second[hasPanel] = after[i] - before[i];
        UIBasePanel::CloseAllPanels();
        Pass(1);
    }
    for (auto& [what, seconds] : passed) {
        // A clock that stands still in both rounds would agree with itself, so the round without a
        // panel must have moved.
        EXPECT_NE(seconds[false], 0) << what;
        EXPECT_NEAR(seconds[true], seconds[false], std::abs(seconds[false]) * 0.02) << what;
    }
}

TEST_F(BehindAPanel, TheBankCountsOn) {
    OpenPanel();
    const Label& bank = *ui().hud->object().GetInChildren<BankGroupUI>()->GetBank(CurrencyType::ZEZ)->textBankAmount;
    std::string before = bank.Text();
    Pass(2);
    EXPECT_NE(bank.Text(), before);
}

TEST_F(BehindAPanel, WhatIsEarnedIsKeptIfTheGameIsClosedThere) {
    UISaveParentPanel::Open();
    Pass(100);
    BigNumber earned = Calculator::bank().a;
    Close();
    Open();
    EXPECT_GE(Calculator::bank().a, earned);
}

TEST_F(BehindAPanel, ANightOfSleepIsPaidAsAnAbsenceAndOnlyOnce) {
    constexpr double NIGHT = 8 * 3600;
    OpenPanel();
    Cry perSecond = Calculator::CalculateAddedIncome(1, true);
    double before = Calculator::bank().a.ToDouble();
    // Eight hours go by on the clock but only 3 s in frames. The bank may grow by about 3 s of
    // income, and the 28800 s of the night must wait as an offer; paying them into the bank as
    // well would count them twice.
    clock.PassUtc(Duration::Seconds(NIGHT));
    Pass(3);
    EXPECT_NEAR(Calculator::bank().a.ToDouble() - before, 3 * perSecond.a.ToDouble(), perSecond.a.ToDouble());
    const PendingOfflineIncome* waits = TimeManager::instance().OfferedIncome();
    ASSERT_TRUE(waits);
    EXPECT_NEAR(waits->offeredSeconds, NIGHT, 5);
}

}   // namespace game
