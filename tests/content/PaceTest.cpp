#include <gtest/gtest.h>

#include "automation/rules/AutomationManager.h"
#include "automation/rules/NanobotUpgradeStats.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "game/rules/TimeManager.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/AssendReset.h"
#include "simulations/rules/TerminusGlitches.h"
#include "simulations/rules/Worlds.h"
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

// The same player over weeks, and what they met: in days.
class Calendar {
public:
    std::map<std::string, double> notes;

    void PlayUntil(std::string_view lastItem, double lastDay) {
        engine::ScopedConnection purchases =
            Calculator::OnPurchase.Connect([this](const Purchase& purchase) { NotePurchase(*purchase.item); });
        engine::ScopedConnection claims =
            MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect([this](auto&, auto) { NoteNews(); });
        player.afterEachStep = [this] { LookAround(); };
        player.Play(3 * 3600);
        while (!notes.contains(std::string(lastItem)) && player.Days() < lastDay) {
            hasBought = false;
            player.LookIn();
            notes["dead_visits"] += !hasBought;
            if (setBackAt) continue;
            NoteMost("nanobots", NanobotsAgainstGenerators());
            if (!notes.contains("k_future_exploration")) NoteMost("nanobots_at_first", NanobotsAgainstGenerators());
        }
        notes["crash_to_shard"] = notes["k_future_space"] - notes["crash"];
        notes["reboots"] = reboots;
        notes["climb_back"] = daysSetBack / reboots;
    }

private:
    void NoteMost(const std::string& name, double value) { notes[name] = std::max(notes[name], value); }
    void NoteNews() { NoteMost("wait_for_news", player.Days() - std::exchange(lastNewsAt, player.Days())); }

    // Small change does not make a visit worth while: it must be new, or add a hundredth to an income.
    void NotePurchase(const ItemInfo& item) {
        bool isNew = notes.emplace(item.type, player.Days()).second;
        if (isNew) NoteNews();
        if (hasBought || (hasBought = isNew || !item.IsGenerator())) return;
        auto [currency, own] = Cry::SelectSingle(item.incomeRate());
        hasBought = own * 100 >= Calculator::CalculateAddedIncome(1).GetField(currency);
    }

    void LookAround() {
        using enum SimulationOrigin;
        for (auto [name, world] : {std::pair{"dinosaurs", Dinosaurs}, {"events", Event}, {"beyond", Beyond}})
            if (IsWorldOpen(world)) notes.emplace(name, player.Days());
        if (primaryMissions()->IsValidationReady() && notes.emplace("validation", player.Days()).second)
            EXPECT_EQ(TerminusGlitches::GetCompletedTerminusNodes(), TerminusGlitches::GetGlitchDictSize());
        if (FutureBreach::IsPostFutureBreach()) notes.emplace("crash", player.Days());
        if (!Calculator::isAscending) FollowIncome();
    }

    // A reboot was worth it when ideas soon flow as they did before it.
    void FollowIncome() {
        if (std::exchange(reboots, Calculator::GetMainSimPrestigeCount()) != reboots && !setBackAt) {
            setBackAt = player.Days();
            incomeToRegain = income;
        }
        income = Calculator::CalculateAddedIncome(1).b;
        if (!setBackAt) return;
        NoteMost("longest_climb_back", player.Days() - *setBackAt);
        if (income >= incomeToRegain) daysSetBack += player.Days() - *std::exchange(setBackAt, std::nullopt);
    }

    // Over a run and the rest after it. They tap both currencies in turn.
    static double NanobotsAgainstGenerators() {
        using Stats = NanobotUpgradeStats;
        BigNumber generators = Calculator::CalculateAddedIncome(1).b;
        if (generators <= 0) return 0;
        double taps = AutomationManager::GetTotalNanobots() * Stats::GetTapRatePerSecond() / 2;
        double run = Stats::GetActiveDurationSeconds(), atWork = run / (run + Stats::GetNanobotResetTimer_Seconds());
        double secondsPerTap = (TapIncome::ValueOf(CurrencyType::IDEA) / generators).ToDouble();
        return secondsPerTap * Stats::GetTapPowerScale() * taps * atWork;
    }

    SomebodyWhoPlays player;
    bool hasBought = false;
    int reboots = 0;
    double lastNewsAt = 0, daysSetBack = 0;
    std::optional<double> setBackAt;
    BigNumber income, incomeToRegain;
};

// Prints what was measured, and answers it.
double ExpectAsPlanned(const engine::DataNode& plan, const std::map<std::string, double>& notes) {
    const std::string& name = plan.Key();
    auto note = notes.find(name);
    if (note == notes.end()) {
        ADD_FAILURE() << name << " was never reached";
        return 0;
    }
    double measured = note->second, from = plan.Number(1), to = plan.Number(2);
    fmt::print("{:22} {:6.1f}, planned {:g} to {:g}\n", name, measured, from, to);
    EXPECT_TRUE(measured >= from && measured <= to) << name << ": " << measured;
    return measured;
}

engine::DataFile Plans() { return engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt"); }

using Pace = WholeGame;
using PlayThroughTheWeeks = WholeGame;

}   // namespace

TEST_F(Pace, OfTheFirstThreeHoursIsAsItWasPlanned) {
    OpenWithoutScene();
    Diary diary;
    diary.Play(180);

    double lastRun = std::numeric_limits<double>::infinity();
    for (const engine::DataNode& plan : Plans()) {
        if (!plan.Children().empty()) continue;
        double measured = ExpectAsPlanned(plan, diary.notes);
        // A purchase more or less moves the end of a run by a minute or two.
        if (plan.Key().starts_with("run_")) EXPECT_LT(measured, std::exchange(lastRun, measured) + 2) << plan.Key();
    }
}

TEST_F(PlayThroughTheWeeks, GoesAsPlannedForSomebodyWhoLooksInFourTimesADay) {
    OpenWithoutScene();
    Calendar calendar;
    calendar.PlayUntil("k_future_earth", 100);

    engine::DataFile plans = Plans();
    for (const engine::DataNode& plan : std::ranges::find(plans, "weeks", &engine::DataNode::Key)->Children())
        ExpectAsPlanned(plan, calendar.notes);
}
