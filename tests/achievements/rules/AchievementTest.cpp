/*
 * Checks the rules by which achievements are loaded, earned, kept and announced, without building
 * a scene. Tests set item counts with Own, which replaces the old count, or leave marks with
 * Achievement::Mark; Poll then evaluates the rules and returns the keys newly earned, so a second
 * poll without changes comes back empty. The simulation decides which achievements exist and are
 * polled, so it is chosen before the counts that matter to it are set.
 */
#include "achievements/rules/Supporters.h"
#include "engine/system/DataFile.h"
#include "items/AchievementTable.h"
#include "items/ItemCheck.h"
#include "support/worlds/Achieving.h"

using namespace engine;
using namespace game;
using enum SimulationOrigin;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

class Achievements : public testing::Test, public Achieving {};

}   // namespace

TEST_F(Achievements, EachSimulationHasItsOwn) {
    // Keys are tried in a fixed order, so the expected lists don't depend on how the table is
    // sorted.
    auto found = [] {
        std::vector<std::string> keys;
        for (const char* key : {"achievement_first_life", "ac_arch_1", "ab_sol_1"})
            if (Achievement::achievements().Has(key)) keys.push_back(key);
        return keys;
    };
    EXPECT_THAT(found(), ElementsAre("achievement_first_life"));
    Enter(Dinosaurs);
    EXPECT_THAT(found(), ElementsAre("achievement_first_life", "ac_arch_1"));
    Enter(Beyond);
    EXPECT_THAT(found(), ElementsAre("achievement_first_life", "ab_sol_1"));
    GameScene::SetSimulation(SimulationOrigin::Event);
    AchievementSystem::setup();
    EXPECT_THAT(found(), ElementsAre("achievement_first_life"));
}

TEST_F(Achievements, NameOnlyItemsThatExist) {
    for (const UndefinedItem& item : FindUndefinedItems()) {
        // The search covers undefined items asked for from anywhere; those whose asker has no
        // "achievement" in its name are passed over.
        EXPECT_EQ(item.askedBy.find("achievement"), item.askedBy.npos) << item.askedBy << " names " << item.id;
    }
}

TEST_F(Achievements, FaultyRowsAreReportedAndLeftOut) {
    LogWatch log;
    // The first row shows that "marked" is valid under "all now", so row e fails because of its
    // "soon" heading. With a, b, c and d, which has no count, that makes five errors and one row
    // kept.
    AchievementRows rows = ReadAchievementRows(DataFile::Parse(
        "all now\n\tgood marked\n\ta wished\n\tb rule luck\n\tc bought\n\td owned item_dna\nall soon\n\te marked\n",
        "t"));
    EXPECT_EQ(rows.Size(), 1);
    EXPECT_EQ(log.Errors(), 5);
}

TEST_F(Achievements, TiersComeOnceAndLowestFirst) {
    Own("item_amino_acid", 49);
    Own("item_dna", 49);
    EXPECT_THAT(Poll(), ElementsAre("achievement_building_blocks_of_life"));
    Own("item_amino_acid", 50);
    EXPECT_THAT(Poll(), ElementsAre("ac_acid_1"));
    EXPECT_THAT(Poll(), IsEmpty());
    Own("item_dna", 1000);
    // A jump from 49 to 1000 passes several thresholds at once; a single poll must deliver all the
    // tiers, in rising order.
    EXPECT_THAT(Poll(), ElementsAre("ac_dna_1", "ac_dna_2", "ac_dna_3", "ac_dna_4", "ac_dna_5"));
    EXPECT_EQ(Owned("ac_dna_5"), Achievement::EARNED);
}

TEST_F(Achievements, AskForWhatTheirRowSays) {
    struct Case {
        SimulationOrigin simulation;
        const char* key;
        std::function<void()> nearly, fully;
    };
    auto rank = [](int rank) { ItemInfo::FindItem("s_earth").currentLevelReached = rank; };
    auto finish = [](const char* id) { ItemInfo::FindItem(id).levels = {0, 0, 1}; };
    // Each case first stops just short, such as 199 of 200 or rank 9 of 10, and then completes the
    // condition on top of that state. For ab_argo_navis this means two finished constellations and
    // then the third. Other achievements may come along, hence Contains rather than an exact list.
    for (const auto& [simulation, key, nearly, fully] : std::vector<Case>{
             {MainSimulation, "achievement_first_money", [] { Calculator::SetBank(Cry::MakeA(7.9)); },
              [] { Calculator::SetBank(Cry::MakeA(8.0)); }},
             {MainSimulation, "achievement_unlock_ideas", [] { Own("item_brain_25"); },
              [] { Own("man_homo_australopithecus"); }},
             {MainSimulation, "achievement_tut_garden_trigger", [] {}, [] { Own("stat_ascend"); }},
             {MainSimulation, "ac_lizard_1", [] { Own("item_lizard", 50); }, [] { Own("item_lizards", 50); }},
             {Dinosaurs, "ac_trex_2", [] { Own("d_trex", 199); }, [] { Own("d_trex", 200); }},
             {Beyond, "ab_earth_2", [&] { rank(9); }, [&] { rank(10); }},
             {Beyond, "ab_argo_navis", [&] { finish("constellation_carina"), finish("constellation_vela"); },
              [&] { finish("constellation_puppis"); }}}) {
        SCOPED_TRACE(key);
        Enter(simulation);
        nearly();
        EXPECT_THAT(Poll(), Not(Contains(key)));
        fully();
        EXPECT_THAT(Poll(), Contains(key));
    }
}

TEST_F(Achievements, ArePolledOnlyWhereTheirTagsSay) {
    Own("m_rover", 1000);
    Own("tech_singularity");
    Own("s_alpha_centauri");
    EXPECT_THAT(Poll(), ElementsAre("achievement_hello_mars"));

    GameScene::SetSimulation(Dinosaurs);
    AchievementSystem::setup();
    // Fifty of these earn ac_acid_1 in the main simulation, as TiersComeOnceAndLowestFirst shows,
    // but here they must bring nothing.
    Own("item_amino_acid", 50);
    Own("item_humen");
    EXPECT_THAT(Poll(), ElementsAre("achievement_first_human"));
}

TEST_F(Achievements, ArePolledAfterMoreThanASecond) {
    int polls = 0;
    // The connection is scoped because the handler refers to a local counter, which is gone when
    // the test ends.
    ScopedConnection counting = AchievementSystem::OnStatusUpdated.Connect([&] { ++polls; });
    for (int step = 0; step < 101; ++step) AchievementSystem::Step(Clocks::FIXED_STEP);
    EXPECT_EQ(polls, 1);
    // The second poll must fall exactly on step 102, since after 101 steps there has been just
    // one.
    AchievementSystem::Step(Clocks::FIXED_STEP);
    EXPECT_EQ(polls, 2);
}

TEST_F(Achievements, MarksLastThroughScenesUnlessTheyAreDropped) {
    for (const char* key : {"ach_mummy", "achievement_dino_reset", "ach_bird"}) EXPECT_TRUE(Achievement::Mark(key));
    Enter(Dinosaurs);
    EXPECT_THAT(Poll(), ElementsAre("ach_mummy")) << "the birds' mark waits for the simulation that has birds";
    Enter(MainSimulation);
    // ach_mummy is earned a second time because its mark outlives the change of simulation, while
    // achievement_dino_reset turns up in neither poll. The order isn't that of marking, where the
    // mummy came before the bird.
    EXPECT_THAT(Poll(), ElementsAre("ach_bird", "ach_mummy"));

    // Without this the surviving marks would earn their achievements again after the next Enter.
    Achievement::ForgetMarks();
    Enter(MainSimulation);
    EXPECT_THAT(Poll(), IsEmpty());
}

TEST_F(Achievements, APrizeOfAnOlderSaveIsMarkedOnlyWhileItIsPending) {
    ItemInfo& prize = ItemInfo::FindItem("ach_neutrino");
    // The owned case runs first because marks persist: one set by the pending case would still be
    // there to spoil the check for false.
    for (auto [owned, isMarked] : {std::pair{1, false}, {0, true}}) {
        prize.SetOwned(owned);
        Achievement::GrantAchievement("ach_neutrino");
        EXPECT_EQ(Achievement::IsMarked("ach_neutrino"), isMarked);
    }
}

TEST_F(Achievements, AnUnknownKeyIsNeverEarned) {
    LogWatch log;
    EXPECT_FALSE(Achievement::Mark("ach_steam_engine"));
    // Counted before the lookup below, so that whatever it may log doesn't matter here.
    EXPECT_EQ(log.Errors(), 1);
    // The lookup by reference still yields an object for an unknown key, but completing it has no
    // effect; FindAchievementOrNull is the way to tell whether a key exists.
    Achievement& unknown = Achievement::findAchievement("ach_steam_engine");
    unknown.Complete();
    EXPECT_FALSE(unknown.isAchievementUnlocked());
    EXPECT_EQ(Achievement::FindAchievementOrNull("ach_steam_engine"), nullptr);
    EXPECT_NE(Achievement::FindAchievementOrNull("ach_"), nullptr);
}

TEST_F(Achievements, OneThatAStoryTellsWaitsForItsEnd) {
    Enter(Beyond);
    Achievement::DisableAutoCheck("ab_edge");
    Own("s_cmb", 10);
    EXPECT_THAT(Poll(), Not(Contains("ab_edge")));
    Achievement::Mark("ab_edge");
    // The poll before has already taken whatever else s_cmb earned, so an exact list is possible
    // here.
    EXPECT_THAT(Poll(), ElementsAre("ab_edge"));
}

TEST_F(Achievements, TheLastFactoryTierNeedsACountThatSupportsIt) {
    // Either count is enough by itself: 1000 at the highest with none now, or 1000 now with a
    // highest of 999. At 999 for both, setup takes the tier away. It is granted anew for every
    // case, so that no case inherits the result of the one before.
    for (auto [highest, now, kept] : {std::tuple{1000, 0, 2}, {999, 1000, 2}, {999, 999, 0}}) {
        Own("ac_factory_5", 2);
        Own("stat_factory", highest);
        Own("m_martian_factory", now);
        AchievementSystem::setup();
        EXPECT_EQ(Owned("ac_factory_5"), kept) << highest << " " << now;
    }
}

TEST_F(Achievements, SupportersAreThankedOnceForTheHighestNewLevel) {
    std::vector<int> thanked;
    ScopedConnection thanks = Supporters::OnLevelReached.Connect([&](int level, bool) { thanked.push_back(level); });
    for (int ads : {49, 50, 51, 1000}) {
        Own("stat_supporter_ads", ads);
        Supporters::CheckSupporterAchievementStatus(false);
        Poll();
    }
    // Four checks give two thanks: the jump to 1000 ads passes over level 2 without thanking for
    // it, although ach_supporter_2 is among those earned.
    EXPECT_THAT(thanked, ElementsAre(1, 3));
    EXPECT_THAT(earned, ElementsAre("ach_supporter_2", "ach_supporter_3"));
}
