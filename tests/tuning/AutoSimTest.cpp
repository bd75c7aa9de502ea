/*
 * Drives simulated runs of the game round by round and checks what each round buys, how long it
 * lasts and what brings the run to an end. A test first shapes the world through item counts,
 * prices and the bank, then calls StartAutoSim and Step, or Play for a run that goes on to its
 * end. Items, bank and clock are shared by the whole game, so a run changes them for the checks
 * that follow. The last test needs no game: it feeds purchases and a reset straight into an
 * AutoReport.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"
#include "support/worlds/Rebooting.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "tuning/rules/autosim/DebugAutomation.h"
#include "tuning/rules/autosim/TuningLog.h"

using namespace engine;
using namespace game;
using testing::HasSubstr;

namespace {

class PlayingByItself : public WholeGame {
protected:
    void SetUp() override { OpenWithoutScene(); }

    // The filter keeps a view of the id, not its text, so the text must outlive the run. The
    // string literals passed here do.
    static void LeaveOnly(AutoSim& run, std::string_view id) {
        run.filter = [id](const PotentialPurchase& purchase) { return purchase.target->type == id; };
    }
    static std::vector<std::string> Lines(const AutoSim& run) {
        std::vector<std::string> lines;
        for (const SimRound& round : run.rounds) lines.push_back(round.ToString());
        return lines;
    }
    // The iterator throws if the folder doesn't exist, so this may be called only after a run has
    // written a log.
    std::vector<std::filesystem::path> Logs() const {
        return {std::filesystem::directory_iterator(folder / "AutoSimLogs"), {}};
    }
};

}   // namespace

TEST_F(PlayingByItself, ARoundEarnsItsPurchaseAndNotATapMore) {
    AutoSim run;
    run.Step();
    EXPECT_EQ(run.round, 0) << "it hasn't been started";
    run.StartAutoSim();
    run.Step();
    EXPECT_EQ(run.rounds[0].Purchase->target, "item_earth");
    // Five entropy at two taps a second takes 2.5 seconds, which is rounded up to 3. Six taps then
    // earn 6, the price takes 5, and 1 is left in the bank.
    EXPECT_EQ(run.simTime, 3) << "five entropy, at two taps a second";
    EXPECT_EQ(Calculator::bank().a, 1);
    EXPECT_EQ(TimeManager::instance().totalTimePlayed, 3_s);
}

TEST_F(PlayingByItself, TheLastRoundIsCutShortAndBuysNothing) {
    "item_earth"_item->baseCost = Cry::MakeA(1000);
    AutoSim run;
    int ends = 0;
    run.OnComplete.Connect([&] { ++ends; });
    // A price of 1000 at two taps a second needs about 500 seconds, so a limit of 100 falls in the
    // middle of the first wait.
    run.maxTime = 100;
    run.StartAutoSim();
    run.Step();
    EXPECT_EQ(run.rounds[0].Time, 100);
    EXPECT_EQ(run.rounds[0].ToArray()[14], "None");
    // The round that uses up the time doesn't close the run. A later Step does, and stepping once
    // more adds neither a round nor a second OnComplete.
    EXPECT_TRUE(run.IsActive());
    run.Step();
    run.Step();
    EXPECT_EQ(std::pair(run.rounds.size(), ends), std::pair(size_t(1), 1));
}

TEST_F(PlayingByItself, PlaysOnUntilItsTimeIsUpAlsoWhenNothingCanBeBought) {
    AutoSim run;
    // No item has this type, so the filter refuses every purchase and only the time limit can stop
    // the run.
    LeaveOnly(run, "nothing");
    run.maxTime = 100;
    run.StartAutoSim();
    run.Step();
    EXPECT_EQ(TimeManager::instance().totalTimePlayed, 100_s);
}

TEST_F(PlayingByItself, AWaitThatIsTooLongBecomesAnAbsence) {
    "item_amino_acid"_item->SetOwned(5);
    "item_earth"_item->baseCost = Cry::MakeA(1e6);
    // The income of one second is measured before the run, as the yardstick for the bank below.
    Cry income = Calculator::CalculateAddedIncome(1, true);
    AutoSim run;
    LeaveOnly(run, "item_earth");
    run.StartAutoSim();
    run.Step();
    EXPECT_FALSE(run.rounds[0].Online);
    EXPECT_EQ(TimeManager::instance().offlineTime, 14400_s);
    // The bank must equal 28800 seconds of income at the offline rate exactly, which also shows
    // that this round paid no price.
    EXPECT_EQ(Calculator::bank(), income * (2 * 14400. * TimeManager::offlineProdRate()));
}

TEST_F(PlayingByItself, EndsWithAWarningWhenNothingIsLeft) {
    AutoSimComplete run;
    LeaveOnly(run, "item_earth");
    run.Play();
    EXPECT_EQ(gameLog.Count("The last purchase: item_earth"), 1);
    // Both switches are global. A run that left them on would make the game go on skipping
    // cutscenes and claiming missions after its end.
    EXPECT_FALSE(Constants::SkipCutscenes || Constants::AutoClaimMissions);
}

TEST_F(PlayingByItself, EndsWithTheNextPurchaseOfAnEndItemThatWasThereBefore) {
    // The end item is owned before the start, so owning it can't be what ends the run. It takes
    // the purchase made in the single Step below.
    for (const char* id : {"item_primordial_soup", "item_amino_acid"}) ItemInfo::FindItem(id).SetOwned(1);
    AutoSim run;
    LeaveOnly(run, "item_amino_acid");
    run.settings.endAt = "item_amino_acid";
    run.StartAutoSim();
    run.Step();
    EXPECT_FALSE(run.IsActive());
}

TEST_F(PlayingByItself, TheFirstRebootFollowsTheFish) {
    "item_gills"_item->SetOwned(1);
    // The bank gets exactly the price of the fish, so the first round can buy it without saving
    // up.
    Calculator::GivePayment("item_fish"_item->cost());
    AutoSim run;
    LeaveOnly(run, "item_fish");
    run.StartAutoSim();
    // The first Step stays in Base because it is the round that buys the fish. Each further Step
    // moves on by one state, until the sixth is back in Base with the reboot counted.
    for (SimState next : {SimState::Base, SimState::WaitForReboot, SimState::Ascending, SimState::InRealityEngine,
                          SimState::WaitForBase, SimState::Base}) {
        run.Step();
        EXPECT_EQ(run.state, next);
    }
    EXPECT_EQ(Calculator::GetMainSimPrestigeCount(), 1);
    EXPECT_TRUE("a_entrobit_compiler"_item->OwnsAnyAmountOf());
    EXPECT_FALSE(Calculator::isAscending);
}

TEST_F(PlayingByItself, EachPersonaHasItsOwnReasonToReboot) {
    using enum RebootPersona;
    OwnTheEngine();
    SetEntropyFills(20);
    AutoSim run;
    // The comma sets the persona first and then asks. Asking isn't free of effects: ToppedLast
    // below gives another answer after enough calls.
    auto reboots = [&](RebootPersona persona) { return run.settings.rebootPersona = persona, run.IsTimeToReboot(); };
    // The run saves for the doubler, which the next line prices one bit above what a reset would
    // bank, so these personas are just short of their goal.
    run.savedRE = "a_entropy_doubler";
    "a_entropy_doubler"_item->baseCost = AutoSim::BankOnReset() + Cry::MakeD(1);
    for (RebootPersona persona : {Curated, Tortoise, TimeChamber, CuratedTortoise, CuratedChamber})
        EXPECT_FALSE(reboots(persona));

    "a_entropy_boost_by_time_0"_item->SetOwned(1);
    "a_entrobit_boost_by_time_0"_item->SetOwned(1);   // a chamber counts only with its booster
    TimeManager::instance().totalTimeCurSim = 3600_s;
    EXPECT_TRUE(reboots(TimeChamber) && reboots(CuratedChamber));

    // Rounds 0 to 22 make 23 refusals, and the 24th question gets a yes although the world hasn't
    // changed in between.
    for (int round = 0; round <= 22; ++round) EXPECT_FALSE(reboots(ToppedLast)) << round;
    EXPECT_TRUE(reboots(ToppedLast));

    "a_entropy_doubler"_item->baseCost = AutoSim::BankOnReset();
    // Between the two questions for Hare only the fill count is changed, so that alone turns the
    // yes into a no.
    EXPECT_TRUE(reboots(Hare));
    "stat_total_entropy_bit_fill_count"_item->SetOwned(3);
    EXPECT_FALSE(reboots(Hare)) << "too few fills";
}

TEST_F(PlayingByItself, TheSameSeedGivesTheSameRounds) {
    // Each call has to give the critical tap upgrade again, because the second one plays in a
    // freshly opened game.
    auto play = [] {
        "a_entropy_tap_crit_1"_item->SetOwned(1);
        AutoSimComplete run;
        run.settings.endAt = "item_humen";
        run.Play();
        return Lines(run);
    };
    std::vector<std::string> first = play();
    Kill();
    // With the files of the first game left in place, the second would continue from them instead
    // of starting level.
    for (const std::string& name : Files()) std::filesystem::remove_all(folder / name);
    OpenWithoutScene();
    // Puts the shared generator in a different state, so the rounds can match only if the run
    // doesn't depend on what was drawn before it.
    engine::random().Seed(99);
    EXPECT_EQ(play(), first);
}

TEST_F(PlayingByItself, NotesItsMilestonesInEveryRunAndWhatTheEngineSold) {
    AutoSimComplete run;
    TuningLog log;
    run.log = &log;
    run.settings.logRealityEnginePurchasesCsv = true;
    // The sponge has to be owned again after the reboot, so the run covers the same milestones
    // twice.
    run.endsWhen = [] { return Calculator::GetMainSimPrestigeCount() == 1 && "item_sponge"_item->OwnsAnyAmountOf(); };
    run.Play();

    std::vector<std::string> noted;
    // Picks the player, the reboot count and the item from each row. The row for stat_ascend
    // already carries the new count, 1.
    for (const auto& row : run.report->PackageEvents("Ada")) noted.push_back(row[0] + " " + row[2] + " " + row[16]);
    EXPECT_THAT(noted, testing::ElementsAre("Ada 0 item_amino_acid", "Ada 0 item_sponge", "Ada 1 stat_ascend",
                                            "Ada 1 item_amino_acid", "Ada 1 item_sponge"));
    // This must stop the test on failure, since Logs()[0] below would read past the end of an
    // empty list.
    ASSERT_EQ(Logs().size(), 1u);
    EXPECT_EQ(Logs()[0].filename(), "RealityEnginePurchases_complete_20260101_000000.csv");
    EXPECT_THAT(*ReadFile(Logs()[0]), HasSubstr(",a_entrobit_compiler,1,0,1,2,0,1,0\n"));
    EXPECT_EQ(log.rows.size(), 3u);
}

TEST_F(PlayingByItself, GoesOnWhenItsFileCannotBeWritten) {
    // A plain file takes the name that the log folder needs, so the folder can't be created.
    std::ofstream(folder / "AutoSimLogs") << "no folder";
    AutoSimComplete run;
    run.settings.logRealityEnginePurchasesCsv = true;
    run.endsWhen = [] { return Calculator::GetMainSimPrestigeCount() == 3; };
    run.Play();
    ExpectError("can't be written");
    // The run goes through three reboots, yet the failure is reported once and not again for each
    // of them.
    EXPECT_EQ(gameLog.Errors(), 1);
}

TEST_F(PlayingByItself, BringsWhatTheLevelOpens) {
    OwnTheEngine();
    "item_eutherians"_item->SetOwned(1);
    "stat_total_player_level"_item->SetOwned(6);
    Calculator::statTotal = 1e22;
    AutoSim::UnlockAllSimScore();
    // One glitch is given and the other held back, so the call goes by the level and total set
    // above and doesn't hand out everything.
    EXPECT_TRUE("glitch_glires"_item->OwnsAnyAmountOf());
    EXPECT_FALSE("glitch_ungulates"_item->OwnsAnyAmountOf());
    EXPECT_GT("sim_score_ideas"_item->owned(), 0);
}

TEST_F(PlayingByItself, SpendingBitsEndsNoRunButItsOwn) {
    OwnTheEngine();
    DebugAutomation tuner;
    int ends = 0;
    tuner.OnComplete.Connect([&] { ++ends; });
    DebugAutomation::SetReBuyMode(true);
    tuner.ToggleAltSim();
    SetBits("a_entropy_kickstarter"_item->cost().d + 0.5);
    tuner.Step();
    EXPECT_LT(Calculator::bank().d, 3);
    EXPECT_TRUE(tuner.IsActive());

    tuner.ToggleAltSim();
    SetBits(0.5);
    // The count covers the whole test, so these three steps may not add to the attempt made with
    // the full price.
    for (int frame = 0; frame < 3; ++frame) tuner.Step();
    EXPECT_EQ(gameLog.Count("[AUTOSIM] attempts"), 1) << "half a metabit pays for nothing";
    EXPECT_EQ(ends, 0);

    const ItemInfo& nanobot = *"a_nanobot_0"_item;
    // The nanobot is refused at 99 times its price and allowed at 101, so it may cost about a
    // hundredth of the bank.
    SetBits(nanobot.cost().d * 99);
    EXPECT_FALSE(tuner.AdditionalREFilter(nanobot));
    SetBits(nanobot.cost().d * 101);
    EXPECT_TRUE(tuner.AdditionalREFilter(nanobot));
}

TEST_F(PlayingByItself, TheOtherSimulationsKeepToTheirCalendar) {
    "achievement_beyond"_item->SetOwned(1);
    ItemInfo& rank = *"stat_beyond_rank"_item;
    rank.SetOwned(0);
    SidePacing beyond(SimulationOrigin::Beyond);
    beyond.PassDays(10, 9);
    // Ten days bring four ranks, short of the limit of 9. The 1.68 days that don't make a fifth
    // stay in bankedDays for the next call.
    EXPECT_EQ(rank.owned(), 4);
    EXPECT_NEAR(beyond.bankedDays, 1.68, 1e-9);

    // However many days are passed in, this gives one rank and drops the remainder, so the banked
    // days are 0 afterwards.
    beyond.PassDaysForOneRank(30);
    EXPECT_EQ(std::pair(rank.owned(), beyond.bankedDays), std::pair(5., 0.));
    // Here the second argument is what stops it: 99 days would go further, but the rank halts at
    // 6.
    beyond.PassDays(99, 6);
    EXPECT_EQ(rank.owned(), 6);

    EXPECT_TRUE(SaveSystem::SaveGameAndWait());
    Kill();
    OpenWithoutScene(SimulationOrigin::Beyond);
    EXPECT_EQ("s_sol"_item->owned(), 1) << "whoever goes on there has the bodies of the ranks before";
}

TEST(AutoReport, NotesABenchmarkOnceInEachRunThatItIsTrackedIn) {
    // The cell is tracked from a count of 10 in every run. The fish has a second number, which
    // ties it to run 1.
    DataFile file = DataFile::Parse("report every\n\tcell 10\n\tfish 1 1\n", "test");
    ReportDefinition definition = AutoSimSettings::Read(file).rd;
    EXPECT_FALSE(definition.Add({.item_key = "cell"}) || definition.Add({.item_key = "stat_ascend"}));
    AutoReport report(definition);
    // Tells whether OnBuy noted the purchase by comparing the number of rounds before and after.
    auto notes = [&](std::string item, int count) {
        size_t before = report.rounds.size();
        report.OnBuy({.Purchase = SimRound::Bought{std::move(item), count}});
        return report.rounds.size() > before;
    };
    EXPECT_FALSE(notes("cell", 5) || notes("sponge", 1));
    EXPECT_TRUE(notes("cell", 10) && notes("fish", 1));
    EXPECT_FALSE(notes("cell", 10));
    // Starts run 2. The cell can be noted again, while the fish belongs to run 1 and is passed
    // over.
    report.OnReset(2, {.RoundNum = 7, .TotalTime = 1.5});
    EXPECT_TRUE(notes("cell", 10));
    EXPECT_FALSE(notes("fish", 1));
    // Only the reset has a line in the csv; the purchases noted above leave none.
    EXPECT_EQ(report.csv, "7,1.5,stat_ascend,2\n");
}
