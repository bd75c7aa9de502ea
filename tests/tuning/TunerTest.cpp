/*
 * Checks the tuner that plays the live game: what it buys and taps, when it reboots, and how it
 * speeds up or skips time. The plain rules are asked directly with tables of values. The others
 * run in an opened world, where a Tuner is added, a global switch is turned on and Pass lets
 * frames go by for its loop to act. Fixtures for the main game, the stars and an event supply the
 * different worlds.
 */
#include "tuning/rules/live/Tuner.h"

#include <gmock/gmock.h>

#include "core/Constants.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "prestige/rules/ResearchChips.h"
#include "support/worlds/AmongTheStars.h"
#include "support/worlds/InEvent.h"
#include "support/worlds/Rebooting.h"
#include "tuning/rules/live/MilestoneFiles.h"
#include "tuning/rules/live/TuningRanks.h"
#include "tuning/rules/live/TuningTime.h"

using namespace engine;
using namespace game;

namespace {

// The tuner goes into the active world, so a test that starts another set of rules has to add it
// there itself.
void AddTuner() { world().Active().Add("tuner").Add<Tuner>(); }
BigNumber Speed() { return Constants::DEBUG_TIME_SCALE; }
// Sets the age of the current rank directly, so that reboot rules can be tried at an exact second
// without playing up to it.
void SetAge(double seconds) { MissionController::GetMissionController()->currentRank().tuningElapsed = seconds; }

class Tuning : public WholeGame {
protected:
    void SetUp() override {
        OpenWithoutScene();
        AddTuner();
    }
    static void SetPayout(double metabits) { "stat_total_entropy_bits_on_reboot"_item->SetOwned(metabits); }
};
using TuningTheBeyond = AmongTheStars;
using TuningAnEvent = InEvent;

}   // namespace

TEST(TuningLadders, HaveTheirRungs) {
    // The pairs sit on both sides of a rung: 59 still runs at 5 and 60 at 15, 86399 at 6000 and
    // 86400 at 30000.
    for (auto [age, speed] : {std::pair{9, 1}, {59, 5}, {60, 15}, {86399, 6000}, {86400, 30000}})
        EXPECT_EQ(FullAutoRun::SpeedAt(age), speed) << age;
    // The amount stays below what could be paid, such as 20 of 49, and is 100 even when 5000 are
    // affordable.
    for (auto [affordable, bought] : {std::pair{0, 0}, {4, 1}, {7, 5}, {49, 20}, {5000, 100}})
        EXPECT_EQ(TuningAutomation::GetAutomationGeneratorBuyAmount(affordable), bought) << affordable;
    // A speed that isn't on the ladder, such as 7, goes to 1 instead of the nearest rung.
    for (auto [speed, next] : {std::pair{1, 2}, {5, 10}, {7, 1}, {60, 600}, {1000, 6000}, {6000, 60000}})
        EXPECT_EQ(TuningTime::GetNextDebugTimeScale(speed), next) << speed;
    for (auto [speed, before] : {std::pair{1, 1}, {2, 1}, {10, 5}, {100, 30}, {600, 60}, {6000, 600}})
        EXPECT_EQ(TuningTime::GetPreviousDebugTimeScale(speed), before) << speed;
    // Going down isn't the mirror of going up: 6000 leads up to 60000, but 600000 doesn't lead
    // back to it.
    EXPECT_NE(TuningTime::GetPreviousDebugTimeScale(600000), 60000);
}

TEST(TuningTickUpgrades, PreferWhatIsCheapBesideTheYield) {
    using enum ChronosUpgradeType;
    auto select = [](double preload, double entropy) {
        auto costOf = [=](ChronosUpgradeType type) -> BigNumber {
            // Whatever isn't named costs 100, the crystal yield included, so a share of 0.2 sets
            // the limit for the other two at 20.
            return type == Preload ? preload : type == EntropyChamberPower ? entropy : 100;
        };
        return TuningAutomation_TickUpgrades::SelectNextUpgrade(costOf, 0.2);
    };
    // Exactly 20 is still within the limit, and Preload wins the tie. At 19 the chamber is
    // cheaper, and at 25 and 21 both are too dear.
    EXPECT_EQ(select(20, 20), Preload);
    EXPECT_EQ(select(20, 19), EntropyChamberPower);
    EXPECT_EQ(select(25, 21), CrystalYield);
}

TEST_F(Tuning, TheLoopBuysAndTapsOnlyWhileItIsOn) {
    Calculator::GivePayment(Cry::MakeA(1e4) + Cry::MakeC(500));
    // The bank is full but the switch is off, so a second of frames must leave it untouched.
    Pass(1);
    EXPECT_EQ(Calculator::bank().a, 1e4);

    TuningSwitches::buysAll = true;
    int told = 0, bought = 0;
    auto isOld = [](const ItemInfo& item) { return item.type == "item_amino_acid"; };
    // One signal tells of the first purchase of an item, the other of each purchase, so only the
    // second count goes above 1. Both connections are scoped because their handlers refer to
    // locals of this test.
    ScopedConnection telling = Calculator::OnItemBought.Connect([&](ItemInfo& item) { told += isOld(item); });
    ScopedConnection buying = Calculator::OnPurchase.Connect([&](const Purchase& it) { bought += isOld(*it.item); });
    Pass(3);
    EXPECT_TRUE("item_dna"_item->OwnsAnyAmountOf());
    EXPECT_GT(bought, 1);
    EXPECT_EQ(told, 1) << "only of the first";
    // The loop spends from other currencies, but these 500 must still be there.
    EXPECT_EQ(Calculator::bank().c, 500);
}

TEST_F(Tuning, NewGeneratorsComeBeforeResearchAndThatBeforeOldOnes) {
    for (const char* id : {"item_earth", "item_oceans", "item_primordial_soup", "item_amino_acid", "item_rna",
                           "item_plasma_membrane", "item_sun", "item_moon", "item_protein", "item_nucleotides"})
        ItemInfo::FindItem(id).SetOwned(1);
    "item_amino_acid"_item->dVar4 = 1;   // the only one that was bought
    // Gives exactly the price of the new cell, which has to come first in the order.
    Calculator::SetBank("item_prokaryotic_cell"_item->cost());
    std::vector<std::string> order;
    for (const ItemInfo* item : TuningAutomation().BuildPrimaryPurchaseOrder()) order.push_back(item->type);
    // Of all the items set to owned, only the amino acid returns, at the very end, because it
    // alone is marked as bought.
    EXPECT_THAT(order, testing::ElementsAre("item_prokaryotic_cell", "item_dna", "item_volcano", "item_enzymes",
                                            "item_amino_acid"));
}

TEST_F(Tuning, TheLoopSpendsChipsAndIsGivenSharks) {
    OwnTheEngine();
    "stat_total_player_level"_item->SetOwned(11);
    "sim_score_entropy"_item->SetOwned(3);
    TimeManager::instance().totalTimePlayed = Duration::Seconds(30 * 86400);
    TuningSwitches::buysAll = true;
    Pass(190, 1);
    EXPECT_EQ(ResearchChips::Spent(ResearchChips::Side::Entropy), 5);
    EXPECT_EQ(ResearchChips::Spent(ResearchChips::Side::Ideas), 5);
    EXPECT_TRUE("item_shark_whale"_item->OwnsAnyAmountOf());
    // In these 190 seconds the whale is given but not yet the tiger, so sharks don't arrive all at
    // once.
    EXPECT_FALSE("item_shark_tiger"_item->OwnsAnyAmountOf());
}

TEST_F(Tuning, MilestonesLeaveALineAndASave) {
    MilestoneFiles::trackLifePrestigeWhilePlaying = MilestoneFiles::createSaveWhilePlaying = true;
    SaveSystem::SaveGameAndWait();
    // The comma makes the title need quotes in the csv. In the file name the dots, slash, comma
    // and space are dropped, leaving Ab, so a title can't change the folder.
    ItemInfo& odd = ItemInfo::RegisterMe({.type = "odd", .title = "../A, b"});
    MilestoneFiles::Note(odd, Cry::MakeB(1));
    EXPECT_EQ(ReadFile(folder / "PrestigeTrackingLog.csv"),
              "Timestamp,Item,DisplayName,Metabits,Knowledge\n2026-01-01 00:00:00,odd,\"../A, b\",0,0\n");
    EXPECT_TRUE(std::filesystem::exists(folder / "Saves/Test/Tuning/AutoSaves/Jan01_26/Idea_Ab.gd"));
}

TEST_F(Tuning, WithoutChambersAFullRunRebootsByItsAgeAndItsPay) {
    OwnTheEngine();
    FullAutoRun::SetFullAuto(true);
    FullAutoRun rule;
    SetPayout(100);
    SetAge(3599);
    EXPECT_FALSE(rule.ShouldAutoRebootNow());
    SetAge(3600);
    // The rule holds from 3600, but the reboot waits about five seconds at speed 1. At 4.9 the
    // count is still 1, and 0.6 later it is 2.
    Pass(4.9, 0.1);
    EXPECT_EQ(std::pair(Calculator::GetMainSimPrestigeCount(), Speed()), std::pair(1, BigNumber(1))) << "it settles";
    Pass(0.6, 0.1);
    EXPECT_EQ(Calculator::GetMainSimPrestigeCount(), 2);
    EXPECT_FALSE(Calculator::isAscending);

    struct Case {
        double age, payout;
        bool reboots;
    };
    // A payout of 100 was enough for the reboot above, but now the same age asks for 166. After a
    // day 1 is enough, and 0 never is.
    for (Case is : {Case{3600, 165, false}, {3600, 166, true}, {86400, 1, true}, {86400, 0, false}}) {
        SetAge(is.age);
        SetPayout(is.payout);
        EXPECT_EQ(rule.ShouldAutoRebootNow(), is.reboots) << is.age << " " << is.payout;
    }
}

TEST_F(Tuning, WithChambersItRebootsAnHourAfterTheyAreFull) {
    OwnTheEngine();
    // A payout this small shows that pay doesn't hold back a reboot once chambers decide.
    SetPayout(1);
    "a_idea_boost_by_time_0"_item->SetOwned(1);
    FullAutoRun rule;
    // One chamber is full after 3600 seconds and the reboot comes 3600 later, at 7200. The second
    // booster below moves that moment further away.
    for (auto [played, reboots] : {std::pair{3599, false}, {3600, false}, {7199, false}, {7200, true}}) {
        TimeManager::instance().totalTimeCurSim = Duration::Seconds(played);
        EXPECT_EQ(rule.ShouldAutoRebootNow(), reboots) << played;
    }
    "a_idea_boost_by_time_1"_item->SetOwned(1);
    EXPECT_FALSE(rule.ShouldAutoRebootNow());
}

TEST_F(Tuning, MissionsThatNeedHandsAreCompleted) {
    using enum MissionsV2::ObjectiveType;
    struct Case {
        MissionsV2::ObjectiveType type;
        const char* item;
        bool isCompleted;
    };
    for (Case is : {Case{Collect, "stat_tap_count", true},
                    {Photo, "item_dna", true},
                    {Collect, "stat_logits_spent", true},
                    {Collect, "item_the_rock", true},
                    {Collect, "stat_entropy", false}}) {
        // Built anew for each case, so currentValue starts at 0 and rises to 7 only if the call
        // completes the objective.
        MissionsV2::Mission mission{.objectives = {{.type = is.type, .reqItemId = ItemById(is.item), .reqAmount = 7}}};
        EXPECT_EQ(TuningAutomation_Missions::CompleteSpecialObjectives(&mission), is.isCompleted) << is.item;
        EXPECT_EQ(mission.objectives[0].currentValue, is.isCompleted ? 7 : 0);
    }
}

TEST_F(Tuning, ASkipPaysItsTimeAtNormalSpeed) {
    "item_amino_acid"_item->SetOwned(5);
    // Measured before the speed is raised, because the skip has to pay an hour as it would be
    // earned at speed 1.
    Cry income = Calculator::CalculateAddedIncome(3600, true);
    TuningTime::ApplyDebugTimeScale(60);
    // The result is dropped; the call has the income worked out once at speed 60 before the skip.
    Calculator::CalculateAddedIncome(1);
    TuningTime::SkipTime(3600);
    EXPECT_EQ(Calculator::bank(), income);
    EXPECT_EQ(Speed(), 1);
    EXPECT_EQ(TimeManager::instance().totalTimeCurSim, 3600_s);
    EXPECT_EQ(preferences().GetFloat("SecondsSkipped"), 3600);

    TimeManager::instance().ResetIdleTimer();
    // Moves the clock without frames or input. The two seconds after it give the tuner time to
    // note the idle span, hence the tolerance of 10.
    clock.PassUtc(1000_s);
    Pass(2.1, 0.1);
    EXPECT_NEAR(preferences().GetFloat("IdleTime"), 1000, 10);
    TuningTime::ResetCounters();
    // The counters are removed from the preferences, not set to zero.
    EXPECT_FALSE(preferences().Has("SecondsSkipped") || preferences().Has("IdleTime"));
}

TEST_F(TuningTheBeyond, ARankThatIsPassedOverHasItsMissionsComplete) {
    auto isComplete = [](size_t rank) {
        // Ranks count from 1 and the list from 0.
        return std::ranges::all_of(Missions().rankRule[rank - 1].missions, &Mission::complete);
    };
    StartRulesAt(3);
    // Read before the rank is raised, so that it is the number for the rank being left.
    int groups = Missions().RequiredMissionGroups();
    TuningRanks::Increment(TuningRanks::Sim::Beyond);
    EXPECT_EQ(Missions().rankLevel, 4);
    EXPECT_TRUE(isComplete(3));
    EXPECT_EQ(Missions().rankRule[2].completed, groups);
    EXPECT_FALSE(isComplete(4));

    SaveSystem::SaveGameAndWait();
    OpenWithoutScene();
    // The rank is raised while the main game is open. Its missions are checked only after the
    // rules of the other simulation have started.
    TuningRanks::Increment(TuningRanks::Sim::Beyond);
    StartRules();
    EXPECT_TRUE(isComplete(4)) << "raised from the main simulation";
    EXPECT_EQ(Missions().rankLevel, 5);
}

TEST_F(TuningAnEvent, TheLoopTapsAndBuysThereToo) {
    StartRules("fungi");
    AddTuner();
    TuningSwitches::buysAll = true;
    Pass(60, 0.25);
    // The test puts nothing in the bank, so this income has to come from taps that were spent on
    // purchases.
    EXPECT_GT(Calculator::CalculateAddedIncome(1, true).a, 0);
}

TEST_F(TuningAnEvent, AmongFourCurrenciesItTapsForOneThatThePlayerHas) {
    StartRules("money");
    Calculator::SetBank(Cry::MakeB(1));
    for (int tap = 0; tap < 20; ++tap) TuningAutomation::TriggerTap();
    EXPECT_GT(Calculator::bank().b, 1);
    // Compares the whole bank with one that holds only this currency, so a tap paid in one of the
    // others would show.
    EXPECT_EQ(Calculator::bank(), Cry::MakeB(Calculator::bank().b));
}
