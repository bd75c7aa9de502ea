/*
 * Checks what happens to saves of earlier versions when the game opens them: they are marked,
 * converted in stages, granted a new bank, given missions that match their progress, and repaired
 * if damaged. Most tests write plain values into slot 0, open the game, and read the bank, the
 * owned items and the conversion's stage. Many then restart and look again, because a grant,
 * refund or purchase must not happen a second time. The tests without the fixture feed small
 * hand-made lists to the mission migration and to the compensation. The last ones go through
 * panels and taps as a player would.
 */
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/canvas/Pointers.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/Mission.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "oldsaves/RealityRebootPopups.h"
#include "oldsaves/rules/MissionsV2Migration.h"
#include "oldsaves/rules/PrimarySimPatching.h"
#include "oldsaves/rules/RealityRebootConversion.h"
#include "prestige/rules/ResearchChips.h"
#include "rewards/rules/MiscRewardManager.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSearch.h"
#include "save/SaveSystem.h"
#include "save/migration/SaveMigration.h"
#include "save/migration/SaveRepairs.h"
#include "support/WholeGame.h"
#include "support/worlds/Chapters.h"
#include "tutorial/hints/TutorialHint.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using Conversion = RealityRebootConversion;
using enum Conversion::ConversionStage;
using MissionsV2::TreeType;

namespace {

using Values = std::vector<std::pair<std::string, std::string>>;

class OldSaves : public WholeGame {
protected:
    // The old game kept everything among the plain values, and knew no marks.
    void WriteOldSave(const Values& values, SaveFile save = {}) {
        // The values are laid over whatever `save` already holds, so a test can pass a complete
        // save and change a single text in it.
        for (const auto& [key, value] : values) save.customVars.Set(key, value);
        ASSERT_TRUE(SaveFileIO::WriteSaveSlotToFile(0, save));
    }
    // Goes through Kill rather than Close, after one more frame, so the next start has to manage
    // with what had been kept by then.
    void Restart() {
        Frame();
        Kill();
        OpenWithoutScene();
    }
    static double Owned(std::string_view id) { return ItemInfo::FindItem(id).owned(); }
    // The reference leads into the live mission unit, so what a test changes through it is what
    // the conversion then sees.
    static MissionsV2::Chapter& Chapter(TreeType track, size_t index) {
        return primaryMissions()->Unit().Track(track).at(index);
    }

    // The common starting point of several tests. The 77 in bank_d makes a grant visible: with
    // fish and tech_culture owned it gives way to 580.
    const Values ancient = {{"stat_fish", "5"},    {"item_fish", "5"}, {"tech_survival", "9"},
                            {"tech_culture", "1"}, {"bank_d", "77"},   {"statTotal", "1e12"}};
};

// One row of the grant test: `more` is added to a save that has a fish and 77 in bank_d, and the
// two numbers are what the bank must then hold in d and g.
struct Replacement {
    const char* name;
    Values more;
    double metabits, knowledge;
};
class OldSavesGrant : public OldSaves, public testing::WithParamInterface<Replacement> {};

}   // namespace

// The grant takes the place of the old amount and isn't added to it: the row "Fish" ends with 3,
// not with 80. Where no milestone is listed, the 77 stays.
TEST_P(OldSavesGrant, ReplacesTheBitsOnce) {
    Values values = GetParam().more;
    values.emplace_back("stat_fish", "1");
    values.emplace_back("bank_d", "77");
    WriteOldSave(values);
    OpenWithoutScene();
    // Restart stands in the loop's step, so the second round sees the same save after a kill. A
    // grant made at each start would show there.
    for (int start = 0; start < 2; ++start, Restart()) {
        EXPECT_EQ(Calculator::bank().d, GetParam().metabits);
        EXPECT_EQ(Calculator::bank().g, GetParam().knowledge);
        // The comparison turns into 1 or 0, the amount that must be owned: whoever gets knowledge
        // also gets the compiler.
        EXPECT_EQ(Owned("a_ideabit_compiler"), GetParam().knowledge > 0);
        EXPECT_EQ(Owned("stat_ascend"), Conversion::convAscensions);
        EXPECT_EQ(Conversion::stage(), InitialConversion);
    }
}

// The last argument names each instance after its row. GoogleTest requires such names to be unique
// and free of spaces and punctuation.
INSTANTIATE_TEST_SUITE_P(
    , OldSavesGrant,
    testing::Values(Replacement{"NothingListed", {}, 77, 0}, Replacement{"Fish", {{"item_fish", "1"}}, 3, 0},
                    Replacement{"Culture", {{"item_fish", "1"}, {"tech_culture", "2"}}, 580, 5},
                    Replacement{"Rebooted", {{"stat_ascend", "3"}}, 4e7, 1e6},
                    Replacement{"Snakes", {{"stat_ascend", "1"}, {"stat_snake", "1"}}, 2.5e8, 3.1e6},
                    Replacement{"Fast", {{"stat_ascend", "9"}, {"a_speed_16", "1"}}, 3.5e17, 1e16}),
    [](const auto& row) { return row.param.name; });

TEST_F(OldSaves, ASaveOfThisGamePassesThroughUnchanged) {
    OpenWithoutScene();
    "stat_fish"_item->SetOwned(3);
    PlayChaptersUpToTheEndOf("item_fish");
    Close();
    OpenWithoutScene();
    // The reference is taken after one reopening, so whatever a start settles by itself is already
    // in it. It is a copy, since the save system's own save changes with the next start.
    SaveSystem::SaveGame();
    SaveFile before = SaveSystem::save();
    Close();
    OpenWithoutScene();
    // Walks the earlier entries, so a changed one fails, while one that the second start added
    // would not be noticed.
    for (auto& [id, item] : before.mainItems) EXPECT_TRUE(SaveSystem::save().mainItems[id] == item) << id;
    for (auto& [id, item] : before.metaVars) EXPECT_TRUE(SaveSystem::save().metaVars[id] == item) << id;
    EXPECT_FALSE(Conversion::convertedSave || Calculator::HasPrestigedMainSim());
    EXPECT_FALSE(RealityRebootSavePatcher::FetchAndApplyBeforeRealityRebootSave()) << "no copy was needed";
}

// Without a fish there is nothing to convert. The marks are set all the same, the stage is
// Disabled, and the four item_dna stay.
TEST_F(OldSaves, OneWithoutFishIsOnlyMarked) {
    WriteOldSave({{"item_dna", "4"}});
    OpenWithoutScene();
    EXPECT_TRUE(Conversion::convertedSave && rebootConverted && futureConverted && missionsV2Converted);
    EXPECT_EQ(Conversion::stage(), Disabled);
    EXPECT_EQ(Owned("stat_ascend"), 0);
    EXPECT_EQ(Owned("item_dna"), 4);
}

TEST_F(OldSaves, AreNotConvertedWithoutTheirCopy) {
    WriteOldSave(ancient);
    // A directory with something in it stands where the copy belongs. An empty one could simply be
    // removed; a filled one can't be replaced by a file.
    std::filesystem::create_directories(folder.path / "BeforeRealityRebootSaveConversion.gd" / "in the way");
    ExpectError("can't be written");
    ExpectError("only converted once a copy is kept");
    OpenWithoutScene();
    EXPECT_FALSE(SaveSystem::HasGame());
    EXPECT_EQ(Calculator::bank().d, 77);
    // Reads the file itself and not the live game: the save on disk must still be unmarked, or a
    // later start would take it for converted.
    EXPECT_FALSE(SaveFileIO::ReadSaveSlotFromFile(0).save.customVars.Has("rebootConverted"));
}

TEST_F(OldSaves, AreConvertedToTheEndWhenThePlayerGoesBackToOneDuringPlay) {
    Open();
    Pass(3);
    SaveFile old;
    for (const auto& [key, value] : ancient) old.customVars.Set(key, value);
    // The old simulation's 90000 must not be carried over. Less than 600 seconds at the end shows
    // that the new simulation counts its own time.
    old.customVars.Set("totalTimeCurSim", "90000");
    // The save is moved away here, so `old` must not be used after this line.
    ASSERT_TRUE(SaveRestore::RestoreSave(std::move(old)));
    PassUntil([] { return Conversion::stage() == ConversionComplete; });
    EXPECT_LT(TimeManager::instance().totalCurSim().Seconds(), 600);
}

// Follows three belongings that can't be returned at once. They have to wait across a kill, and
// each comes back when its own condition is met: the wheel once it can be paid, the ibex with a
// level.
TEST_F(OldSaves, RememberWhatIsOwedThroughAKill) {
    Values values = ancient;
    values.insert(values.end(), {{"stat_ibex", "1"}, {"tech_wheel", "1"}, {"item_octopus", "1"}});
    WriteOldSave(values);
    OpenWithoutScene();
    EXPECT_EQ(Owned("tech_wheel") + Owned("item_octopus") + Owned("store_ibex"), 0);
    EXPECT_FALSE(MiscRewardManager::Waiting().empty());
    Restart();
    // Pays exactly the price of tech_wheel, so the conversion can buy that one while item_octopus
    // stays at 0.
    Calculator::GivePayment("tech_wheel"_item->cost());
    Conversion::CompleteConversion();
    EXPECT_EQ(Owned("tech_wheel"), 1);
    EXPECT_EQ(Owned("item_octopus"), 0);
    Restart();
    EXPECT_EQ(Conversion::stage(), ConversionComplete);
    // The total is set to the goal of level 40 before levelling up. The ibex was in the old save
    // and is handed over now; a tiger was never listed there, so none may come with it.
    Calculator::statTotal = PlayerLevel::GetExpGoalForLevel(40);
    PlayerLevel::LevelUp();
    EXPECT_EQ(Owned("store_ibex"), 1);
    EXPECT_EQ(Owned("store_tiger"), 0);
}

// This version never saves the next two stages, but an older one did.
TEST_F(OldSaves, OneThatWasLeftAsItStartedGetsItsGrantOnce) {
    Values values = ancient;
    // The marks say converted while the stage says Started, so the grant is still due. Both rounds
    // must find 580 and one ascension; a repeated grant would change them.
    values.insert(values.end(),
                  {{"rebootConverted", "True"}, {"rebootConvertedSave", "True"}, {"rebootConvStage", "Started"}});
    WriteOldSave(values);
    OpenWithoutScene();
    for (int start = 0; start < 2; ++start, Restart()) {
        EXPECT_EQ(Conversion::stage(), InitialConversion);
        EXPECT_EQ(Calculator::bank().d, 580);
        EXPECT_EQ(Owned("stat_ascend"), 1);
    }
}

TEST_F(OldSaves, OneThatWasLeftWhileItsEngineWasBoughtBuysItOnce) {
    WriteOldSave({{"stat_fish", "1"}, {"item_earth", "1"}, {"stat_ascend", "4"}});
    OpenWithoutScene();
    Close();
    // Takes the save that has been converted already and sets its stage back to the moment of
    // waiting, which leaves the grant in the bank and the purchases still to be made.
    WriteOldSave({{"rebootConvStage", "WaitingForSim"}}, FindNewestSave().save);
    // The other slot holds a save too. Left in place, it could be found as the newest and the
    // edited one would not be opened.
    std::filesystem::remove(SaveFileIO::GetSaveSlotFilename(1));
    OpenWithoutScene();
    double varadodiz = Calculator::bank().c;
    PassUntil([] { return Conversion::stage() == ConversionComplete; });
    EXPECT_GT(Calculator::bank().c, varadodiz) << "some upgrades bring gifts";
    double left = Calculator::bank().d;
    // The grant for a save with ascensions was 4e7, so less than that shows that something was
    // bought. After the restart the rest must be exactly the same, or it was bought twice.
    EXPECT_LT(left, 4e7);
    Restart();
    EXPECT_EQ(Calculator::bank().d, left);
}

TEST_F(OldSaves, WhoHadRebootedFindsTheEngineBought) {
    WriteOldSave({{"stat_fish", "1"},
                  {"item_earth", "1"},
                  {"stat_ascend", "4"},
                  {"a_entropy_doubler_2", "1"},
                  {"statTotal", "1e40"}});
    OpenWithoutScene();
    // The upgrade was owned in the old save. It is gone after loading and comes back through the
    // conversion's purchases, not by being carried over.
    EXPECT_EQ(Owned("a_entropy_doubler_2"), 0);
    Conversion::CompleteConversion();
    double left = Calculator::bank().d;
    EXPECT_EQ(Owned("a_entropy_doubler_2"), 1);
    EXPECT_LT(left, 2e7);
    EXPECT_GT(ResearchChips::Spent(ResearchChips::Side::Ideas), 0);
    auto isOpenedByLevel = [](const auto& entry) {
        return entry.second->HasSimLevelReq() && entry.second->dVar3 == 99;
    };
    EXPECT_TRUE(std::ranges::none_of(ItemInfo::items(), isOpenedByLevel)) << "levels open only what their tree reaches";
    Restart();
    // Completing a conversion that is already complete has to change nothing, so the bank is
    // compared for equality.
    Conversion::CompleteConversion();
    EXPECT_EQ(Calculator::bank().d, left);
}

TEST_F(OldSaves, NineNanobotsBecomeSixAndARefund) {
    WriteOldSave({{"a_nano", "9"}}, SaveFile::Fresh());
    OpenWithoutScene();
    // Saved and restarted before the checks: if the nine were still counted at the next start, the
    // refund would be there twice and exceed the upper bound below.
    SaveSystem::SaveGame();
    Restart();
    for (const char* id : {"a_nanobot_0", "a_nanobot_5", "a_nanobot_event", "a_nanobot_dino", "a_nanobot_beyond"})
        EXPECT_EQ(Owned(id), 1) << id;
    EXPECT_EQ(Owned("a_nano"), 0);
    EXPECT_GE(Owned("ach_legacy_nanobot"), 1);
    // The two bounds lie 10'000 apart, which fixes the refund to about six digits without
    // demanding the last few.
    EXPECT_LT(Calculator::bank().g, 23'692'500'000);
    EXPECT_GT(Calculator::bank().g, 23'692'490'000);
}

TEST_F(OldSaves, WithAmountsFarBelowNothingAreConvertedAllTheSame) {
    OpenWithoutScene();
    for (const char* id : {"tech_mass_media", "stat_future_breach_progress"}) ItemInfo::FindItem(id).SetOwned(1);
    // At this size a double can't show a step of one: -1e300 + 1 is still -1e300. Code that buys
    // until the owned amount is above zero would never end.
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::RESEARCH_TECH) item->SetOwned(-1e300);
    Calculator::SetBank({1e300, 1e300, 0, 0, 0, 0, 0, 0});
    // Opening the game has set its marks, so this one is taken back before patching, as an
    // unconverted game has none.
    futureConverted = false;
    PrimarySimPatching::Patch();
    std::vector<double> bought;
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::RESEARCH_TECH && item->TimesBought() > 0)
            bought.push_back(item->TimesBought());
    // Each is also true of an empty list, so the list must first be shown to hold something.
    EXPECT_THAT(bought, testing::Not(testing::IsEmpty()));
    EXPECT_THAT(bought, testing::Each(1));
}

TEST_F(OldSaves, ChaptersFollowFromWhatWasReached) {
    OpenWithoutScene();
    // Three places on one track: behind the player, where they stand, and beyond a chapter whose
    // glitch they don't own.
    MissionsV2::Chapter &first = Chapter(TreeType::ZEZ, 1), &reached = Chapter(TreeType::ZEZ, 2),
                        &ahead = Chapter(TreeType::ZEZ, 4);
    reached.Glitch()->SetOwned(1);
    // Needs a chapter of at least two missions, as last(2) on a shorter span is undefined. Its
    // other missions stay open, and the conversion has to collect them.
    for (MissionsV2::Mission& mission : std::span(reached.missions).last(2)) MarkMissionCollected(mission);
    MarkMissionCollected(ahead.missions.front());
    Cry bank = Calculator::bank();
    futureConverted = false;
    PrimarySimPatching::FutureConversion();
    EXPECT_TRUE(first.AllCollected() && first.Glitch()->IsChapterPast() && reached.AllCollected());
    // Equal sizes show that collecting neither dropped a mission from the chapter nor listed one
    // twice.
    EXPECT_EQ(PrimarySimPatching::GetMissionsInChapter(first.chapterId).size(), first.missions.size());
    EXPECT_FALSE(ahead.missions.front().collected) << "its glitch is shut";
    // Missions collected by the conversion pay no prize here: the bank stays exactly as it was.
    EXPECT_EQ(Calculator::bank(), bank);
}

TEST_F(OldSaves, AChapterIsOutgrownAtTenPowersAboveItsPrice) {
    OpenWithoutScene();
    // With a price of 50 the limit would be 5e11: 4.95e11 leaves the chapter open and 5.05e11
    // completes it. The price is read from the running game, so the test follows a change of it.
    BigNumber needed = "item_fish"_item->baseCost.a * 1e10;
    Kill();
    for (double factor : {0.99, 1.01}) {
        // Removes what the round before may have left in the other slot, so that the save written
        // next is the one opened.
        std::filesystem::remove(SaveFileIO::GetSaveSlotFilename(1));
        WriteOldSave({{"stat_fish", "1"}, {"item_fish", "1"}, {"statTotal", (needed * factor).ToString()}});
        OpenWithoutScene();
        EXPECT_EQ(primaryMissions()->GetChapter("item_fish")->AllCollected(), factor > 1);
        Kill();
    }
}

TEST_F(OldSaves, NewMissionsBehindThePlayerAreCollected) {
    OpenWithoutScene();
    PlayChaptersUpToTheEndOf(Chapter(TreeType::ZEZ, 2).chapterId);
    // Reopens one mission, which makes chapter 2 the one in play while chapter 1 lies behind.
    ResetMission(Chapter(TreeType::ZEZ, 2).missions.back());
    SaveSystem::SaveGame();
    SaveFile save = SaveSystem::save();
    Kill();
    // Dropping the last mission of both chapters makes the save look as if it was written before
    // those missions existed. Reading it must fill them in: collected in chapter 1, open in
    // chapter 2.
    for (size_t chapter : {1, 2}) save.primaryMissions->units[0].trackOne[chapter].missions.pop_back();
    WriteOldSave({}, save);
    OpenWithoutScene();
    EXPECT_TRUE(Chapter(TreeType::ZEZ, 1).AllCollected());
    EXPECT_FALSE(Chapter(TreeType::ZEZ, 2).missions.back().collected) << "that chapter is being played";
}

TEST(MissionsV2Migration, AlignsTheLongestCommonRun) {
    using Pairs = std::vector<std::pair<size_t, size_t>>;
    // The pairs are positions in the first and second list. X has no partner and is stepped over,
    // so B goes from 1 to 2 and C from 2 to 3: the run keeps its order but may have gaps.
    EXPECT_EQ(MissionsV2Migration::AlignInOrder({"A", "B", "C"}, {"A", "X", "B", "C"}),
              (Pairs{{0, 0}, {1, 2}, {2, 3}}));
    // When the order is reversed, only one of the two can be matched. Both choices are equally
    // long, and the test settles on B, at 1 in the first list and 0 in the second.
    EXPECT_EQ(MissionsV2Migration::AlignInOrder({"A", "B"}, {"B", "A"}), (Pairs{{1, 0}}));
}

TEST(MissionsV2Migration, CarriesTheOldListOver) {
    using MissionsV2::ObjectiveType;
    auto asks = [](const char* id, ObjectiveType type = ObjectiveType::Collect) {
        return MissionsV2::Mission{.objectives = {{.type = type, .reqItemId = id, .reqAmount = 5}}};
    };
    MissionsV2::Unit unit{
        .trackOne = {{.missions = {asks("a"), asks("x"), asks("b"), asks("c", ObjectiveType::Stat)}}}};
    // "a" stays collected. "x" belongs to another tree in the old list, so the new one counts as
    // missing. The 9 earned for "b" are cut to the 5 it asks for, and the 3 for "c" are not
    // carried to an objective of type Stat.
    MissionsV2Migration::MigrateLegacyMissions({{.reqItemId = "a", .reqAmount = 5, .collected = true},
                                                {.reqItemId = "x", .reqAmount = 5, .treeType = TreeType::CIV},
                                                {.reqItemId = "b", .reqAmount = 5, .earned = 9},
                                                {.reqItemId = "c", .reqAmount = 5, .earned = 3}},
                                               unit);
    const auto& missions = unit.trackOne[0].missions;
    EXPECT_TRUE(missions[0].collected && missions[1].missingFromSave && !missions[2].missingFromSave);
    EXPECT_EQ(missions[2].objectives[0].currentValue, 5);
    EXPECT_EQ(missions[3].objectives[0].currentValue, 0);
}

TEST_F(OldSaves, PayTheOldMissionsThatAConversionCollected) {
    using enum Reward::Kind;
    OpenWithoutScene();
    // A prizeID that is a number wins over the amount, so the first pays 25 and not 10. "some" is
    // no number, so the second pays its amount of 10. The third was collected beforehand and must
    // not pay its 100.
    std::vector<Mission> missions = {{.prizeType = Varadodiz, .prizeID = "25", .prizeAmount = 10},
                                     {.prizeType = Logits, .prizeID = "some", .prizeAmount = 10},
                                     {.prizeType = Varadodiz, .prizeAmount = 100, .collected = true},
                                     {.prizeType = Entropy, .prizeAmount = 1000}};
    std::vector<MissionGroup> groups(1);
    // The group holds pointers into `missions`, so that vector must not grow from here on.
    for (Mission& mission : missions) groups[0].missions.push_back(&mission);
    auto rewards = PrimaryMissionConversionRewards::Capture(groups);
    for (Mission& mission : missions) mission.collected = true;
    Cry bank = Calculator::bank();
    // Three missions were newly collected since the capture. The second call finds none left, so
    // the prizes can't be paid twice.
    for (int count : {3, 0}) EXPECT_EQ(rewards.GrantNewlyCollectedRewards().MissionCount, count);
    EXPECT_EQ(Calculator::bank(), bank + Cry::MakeC(25));
    EXPECT_EQ(Owned("stat_durire"), 10);
}

TEST(StatCompensation, BeginsAtTenPowersAboveThePrice) {
    auto prize = std::make_shared<MissionsV2::CurrencyPrize>(MissionsV2::PrizeCurrency::VARADODIZ, 3);
    MissionsV2::Mission cheap{.prizes = {prize}, .ChapterId = "cheap"}, unknown{.ChapterId = "unknown"},
        future{.prizes = {prize}, .ChapterId = "cheap", .OwnerTrack = TreeType::FUTURE};
    // The same chapter appears twice, and yet 3 is paid and not 6 or 9: the repeated mission
    // counts once, and the one of the FUTURE track adds nothing.
    std::vector all = {&cheap, &cheap, &unknown, &future};
    auto costOf = [](std::string_view id) {
        return id == "cheap" ? std::optional(ProgressionCost{false, 5}) : std::nullopt;
    };
    // The price is 5, so the limit is 5e10. 4.9e10 falls short of it, and the huge second amount
    // doesn't make up for that.
    EXPECT_EQ(PrimaryMissionStatCompensation::Calculate(all, 4.9e10, 1e99, costOf).Totals.Varadodiz, 0);
    auto found = PrimaryMissionStatCompensation::Calculate(all, 5e10, 0, costOf);
    EXPECT_EQ(found.Totals.Varadodiz, 3);
    // The chapter without a known price leads to one warning and doesn't keep the others from
    // being paid.
    EXPECT_EQ(found.Warnings.size(), 1);
}

// --- On the screen

TEST_F(OldSaves, AreWelcomedConvertedAndExplained) {
    Values values = ancient;
    values.emplace_back("PlayDate", "01/01/2025 00:00:00");
    WriteOldSave(values);
    Open();
    // Taps through the lines until the button can be tapped, and checks at each step that no panel
    // has come up in between.
    PassUntil([this] {
        EXPECT_FALSE(UIBasePanel::HasActivePanels()) << "the semblance speaks first";
        Tap("semblance line");
        return Tap("w_ok");
    });
    PassUntil([] { return engine::Press("take income"); });
    EXPECT_EQ(Conversion::stage(), ConversionComplete);
    EXPECT_LT(TimeManager::instance().totalCurSim().Seconds(), 600);
    PassUntil([] { return TutorialHint::SeenArrow(); });
    ASSERT_TRUE(Tap("Engine"));
    // The conversion counts as running until the last of the three panels is closed; only then may
    // the stage be PopupsShown. The second passed after each press gives the next panel time to
    // appear.
    for (int panel = 0; panel < 3; ++panel) {
        EXPECT_TRUE(Conversion::isConverting());
        PassUntil([] { return engine::Press("w_ok"); });
        Pass(1);
    }
    EXPECT_EQ(Conversion::stage(), PopupsShown);
    Close();
    Open();
    EXPECT_EQ(GameController::currentViewID, GameViewID::EARTH);
    // Going back to the copy puts the old save into slot 0, so bank_d reads 77 there and not the
    // amount granted.
    EXPECT_TRUE(RealityRebootSavePatcher::FetchAndApplyBeforeRealityRebootSave());
    EXPECT_EQ(*SaveFileIO::ReadSaveSlotFromFile(0).save.customVars.Find("bank_d"), "77");
}

TEST_F(OldSaves, ADamagedOneIsRepairedOnceAfterACopy) {
    SaveFile save = SaveFile::Fresh();
    save.metaVars.Set("stat_durire", ItemSaveData(1.25));
    WriteOldSave({{"statTotal", "100"}}, save);
    ExpectError("found corruption, fractional doober amount: 1.25");
    Open();
    PassUntil([] { return engine::Press("save_repair"); });
    // A further call must leave the repaired amount at 12. The copy was made before the repair and
    // still holds 1.25.
    EXPECT_TRUE(RepairKnownCorruption());
    EXPECT_EQ(Owned("stat_durire"), 12);
    auto copy = SaveFileIO::ReadSaveFileFromFilename(folder.path / "BeforeRepair.gd");
    EXPECT_EQ(copy.save.metaVars["stat_durire"].bigOwned, 1.25);
}

TEST_F(OldSaves, CompensationIsPaidAtTheSecondPanel) {
    Open();
    OpenTree();
    Calculator::statTotal = 1e15;
    int claims = 0;
    double before = Calculator::bank().c;
    RewardTotals totals =
        PrimaryMissionStatCompensation::ApplyAndAwaitClaim(primaryMissions()->Unit().AllMissions(), [&] { ++claims; });
    // Without anything to pay, the comparisons below would hold for any behaviour.
    ASSERT_GT(totals.Varadodiz, 0);
    for (int panel = 0; panel < 2; ++panel) {
        // Runs before each of the two presses, so closing the first panel must not pay yet. The
        // second press pays the total and calls back once.
        EXPECT_EQ(Calculator::bank().c, before);
        Pass(1);
        ASSERT_TRUE(engine::Press("w_ok"));
    }
    EXPECT_EQ(Calculator::bank().c, before + totals.Varadodiz);
    EXPECT_EQ(claims, 1);
}

}   // namespace game
