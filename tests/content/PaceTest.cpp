/*
 * Lets a simulated player play for 180 minutes and holds the moments at which things first
 * happened against a plan. Signals for purchases and claims, and a look at the game after each
 * step, write into one map of notes. The test then hands that map to ExpectAsPlanned for each
 * planned entry, so the whole play has to be over before anything is compared.
 */
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/RealityReboot.h"
#include "support/WholeGame.h"
#include "support/players/Planned.h"
#include "support/players/SomebodyWhoPlays.h"

using namespace game;

namespace {

// Plays, and notes when the player first met things, in minutes, by the names of pace.txt.
class Diary {
public:
    std::map<std::string, double> notes;

    void Play(double minutes) {
        engine::ScopedConnection purchases =
            Calculator::OnPurchase.Connect([this](const Purchase& purchase) { NotePurchase(*purchase.item); });
        engine::ScopedConnection claims =
            MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect([this](auto&, auto) { NoteClaim(); });
        // Reboots and ideas have no signal here, so they are polled. The look runs after each
        // step, but emplace keeps the first time. Ideas count from the start of the current run,
        // not of the game.
        player.afterEachStep = [this] {
            if (AssendReset::CanReboot()) notes.emplace("first_reboot", Now());
            if (Calculator::HasUnlockedIdeasThisPrestige()) notes.emplace("ideas", Now() - runBeganAt);
            if (Calculator::GetMainSimPrestigeCount() == run) NoteRun();
        };
        player.Play(minutes * 60);
        // The last waits count too.
        NoteNews();
        NoteClaim();
    }

private:
    double Now() const { return TimeManager::instance().totalTimePlayed.Seconds() / 60; }

    void NotePurchase(const ItemInfo& item) {
        // A type that is already noted leaves here, so repeated purchases neither count as news
        // nor end a wait.
        if (!notes.emplace(item.type, Now()).second) return;
        if (item.IsSoldInTree()) ++notes["items_seen"];
        if (item.IsGenerator()) CheckFirstUnit(item);
        NoteNews();
    }
    void NoteNews() {
        // A wait belongs to the time at which it ends: from minute 3 to minute 12 it is 9 minutes
        // of wait_later.
        double& longestWait = notes[Now() <= 10 ? "wait_at_first" : "wait_later"];
        longestWait = std::max(longestWait, Now() - lastNewAt);
        lastNewAt = Now();
    }
    // The first unit of a new life form must add at least a tenth to the income.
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
        // The old number names the note and the raised one is waited for next: run_1 is written
        // when the prestige count reaches 1, then run waits for 2.
        notes[fmt::format("run_{}", run++)] = Now() - runBeganAt;
        runBeganAt = Now();
    }

    SomebodyWhoPlays player;
    int run = 1;
    double runBeganAt = 0, lastNewAt = 0, lastClaimAt = 0;
};

using Pace = WholeGame;

}   // namespace

TEST_F(Pace, OfTheFirstThreeHoursIsAsItWasPlanned) {
    OpenWithoutScene();
    Diary diary;
    diary.Play(180);

    // Infinity lets the first run pass. After a run of 30 minutes the next may take 31, but not
    // 32.
    double lastRun = std::numeric_limits<double>::infinity();
    for (const engine::DataNode& plan : PlannedPace()) {
        // Entries with children are only groups; the leaves hold what is measured.
        if (!plan.Children().empty()) continue;
        double measured = ExpectAsPlanned(plan, diary.notes);
        // A purchase more or less moves the end of a run by a minute or two.
        if (plan.Key().starts_with("run_")) EXPECT_LT(measured, std::exchange(lastRun, measured) + 2) << plan.Key();
    }
}
