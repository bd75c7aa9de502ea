#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "game/rules/TimeManager.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/AssendReset.h"
#include "simulations/rules/TerminusGlitches.h"
#include "story/rules/FutureBreach.h"
#include "support/SomebodyWhoPlays.h"
#include "support/WholeGame.h"

using namespace game;

namespace {

// Somebody plays, and writes down what they met: by the names of pace.txt, in minutes.
class Diary {
public:
    std::map<std::string, double> notes;

    void Play(double minutes) {
        engine::ScopedConnection purchases =
            Calculator::OnPurchase.Connect([this](const Purchase& purchase) { NotePurchase(*purchase.item); });
        engine::ScopedConnection claims =
            MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect([this](auto&, auto) { NoteClaim(); });
        player.afterEachStep = [this] {
            if (AssendReset::CanReboot()) notes.emplace("first_reboot", Now());
            if (Calculator::HasUnlockedIdeasThisPrestige()) notes.emplace("ideas", Now() - runBeganAt);
            if (Calculator::GetMainSimPrestigeCount() == run) NoteRun();
        };
        player.Play(minutes * 60);
        NoteClaim();   // the last wait counts too
    }

private:
    double Now() const { return TimeManager::instance().totalTimePlayed.Seconds() / 60; }

    void NotePurchase(const ItemInfo& item) {
        if (!notes.emplace(item.type, Now()).second) return;
        if (item.IsSoldInTree()) ++notes["items_seen"];
        if (item.IsGenerator()) CheckFirstUnit(item);
        double& longestWait = notes[Now() <= 10 ? "wait_at_first" : "wait_later"];
        longestWait = std::max(longestWait, Now() - lastNewAt);
        lastNewAt = Now();
    }
    // A new life form must be worth it.
    static void CheckFirstUnit(const ItemInfo& generator) {
        Cry all = Calculator::CalculateAddedIncome(1, true), own = generator.incomeRate();
        auto [currency, added] = Cry::SelectSingle(own);
        EXPECT_GE(added * 10, all.GetField(currency) - added) << "the first " << generator.type << " adds too little";
    }
    void NoteClaim() {
        notes.emplace("first_claim", Now());
        notes["wait_for_claim"] = std::max(notes["wait_for_claim"], Now() - lastClaimAt);
        lastClaimAt = Now();
    }

    void NoteRun() {
        notes[fmt::format("run_{}", run++)] = Now() - runBeganAt;
        runBeganAt = Now();
    }

    SomebodyWhoPlays player;
    int run = 1;
    double runBeganAt = 0, lastNewAt = 0, lastClaimAt = 0;
};

using Pace = WholeGame;
using PlayThroughTheBreach = WholeGame;
using PlayThroughTheFutures = WholeGame;

TEST_F(PlayThroughTheFutures, DISABLED_TakesWeeksForSomebodyWhoLooksInFourTimesADay) {
    constexpr double HOUR = 3600, VISIT = 600;
    OpenWithoutScene();
    SomebodyWhoPlays player;
    player.Play(3 * HOUR);
    engine::DataFile pace = engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt");
    int visits = 0;
    for (const engine::DataNode& plan : std::ranges::find(pace, "futures", &engine::DataNode::Key)->Children()) {
        for (; ItemInfo::FindItem(plan.Key()).TimesBought() == 0; ++visits) {
            ASSERT_LE(visits / 4.0, plan.Number(2)) << plan.Key();
            player.StayAway((visits % 4 == 0 ? 12 : 4) * HOUR - VISIT);
            player.Play(VISIT);
        }
        fmt::print("{:22} day {:4.1f}, planned {:g} to {:g}\n", plan.Key(), visits / 4.0, plan.Number(1),
                   plan.Number(2));
        EXPECT_GE(visits / 4.0, plan.Number(1)) << plan.Key();
    }
}

}   // namespace

TEST_F(Pace, OfTheFirstThreeHoursIsAsItWasPlanned) {
    OpenWithoutScene();
    Diary diary;
    diary.Play(180);

    double lastRun = std::numeric_limits<double>::infinity();
    for (const engine::DataNode& plan : engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt")) {
        const std::string& name = plan.Key();
        if (!plan.Children().empty()) continue;
        double from = plan.Number(1), to = plan.Number(2);
        auto note = diary.notes.find(name);
        if (note == diary.notes.end()) {
            ADD_FAILURE() << name << " was never reached";
            continue;
        }
        double measured = note->second;
        fmt::print("{:20} {:6.1f}, planned {:g} to {:g}\n", name, measured, from, to);
        EXPECT_TRUE(measured >= from && measured <= to) << name << ": " << measured;
        // A purchase more or less moves the end of a run by a minute or two.
        if (name.starts_with("run_")) EXPECT_LT(measured, std::exchange(lastRun, measured) + 2) << name;
    }
}

TEST_F(Pace, LeadsToTheBreachWithoutWhatLiesBehindIt) {
    OpenWithoutScene();
    SomebodyWhoPlays player;
    ASSERT_TRUE(player.Play(8 * 3600, [] { return primaryMissions()->IsValidationReady(); }));
    fmt::print("The breach is reached after {:.0f} minutes.\n", player.secondsPlayed / 60);
    EXPECT_EQ(TerminusGlitches::GetCompletedTerminusNodes(), TerminusGlitches::GetGlitchDictSize());
}

TEST_F(PlayThroughTheBreach, OpensTheFirstTwoRoadsInTheOrderOfTheirChapters) {
    OpenWithoutScene();
    SomebodyWhoPlays player;
    engine::DataFile pace = engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt");
    double crash = 0, lastShard = 0;
    for (const engine::DataNode& plan : std::ranges::find(pace, "breach", &engine::DataNode::Key)->Children()) {
        const std::string& name = plan.Key();
        auto minutes = [&] { return player.secondsPlayed / 60 - (name == "climb_back" ? crash : 0); };
        auto isReached = [&] {
            if (name == "crash") return FutureBreach::IsPostFutureBreach();
            return name == "climb_back" ? FutureBreach::DoesRockStand() : ItemInfo::FindItem(name).TimesBought() > 0;
        };
        ASSERT_TRUE(player.Play((plan.Number(2) - minutes()) * 60, isReached)) << name;
        fmt::print("{:22} {:6.1f}, planned {:g} to {:g}\n", name, minutes(), plan.Number(1), plan.Number(2));
        EXPECT_GE(minutes(), plan.Number(1)) << name;
        if (name == "crash") crash = minutes();
        else if (name != "climb_back") EXPECT_LT(std::exchange(lastShard, minutes()), minutes()) << name;
    }
}
