#pragma once

#include "tuning/rules/AutoPlayStage.h"
#include "tuning/rules/autosim/AutoReport.h"
#include "tuning/rules/autosim/TreeAdvisor.h"

namespace game {

class CsvWriter;
struct TuningLog;

enum class SimState { Base, WaitForReboot, Ascending, InRealityEngine, WaitForBase, Paused };

// Plays the main simulation on the real items and the real bank, but on a clock of its own. A round chooses a purchase,
// lets the time pass that it takes to earn, and buys; after some hours a round is an absence instead.
//
//     AutoSim run;
//     run.maxTime = 3600;
//     run.StartAutoSim();
//     while (run.IsActive()) run.Step();
class AutoSim : public TreeAdvisor, public engine::Mortal {
public:
    AutoPlayStage* stage = &AutoPlayStage::WithoutScreen();
    std::function<bool()> rebootTest;   // decides when to reboot, instead of the persona
    std::function<bool()> endsWhen;     // is asked before each round and each purchase
    TuningLog* log = nullptr;           // gets a row for each upgrade of the reality engine

    int round = 0;
    SimState state = SimState::Base;
    std::vector<SimRound> rounds;   // without the further purchases in each round
    std::optional<AutoReport> report;
    std::string warnings = "Warnings";
    std::string savedRE;   // the upgrade of the reality engine that the run saves for; "" if there is none

    engine::Event<const SimRound&> OnRound;   // not raised by the round that ends the run
    engine::Event<> OnComplete;

    // Without a time, the clock goes on from the player's.
    void StartAutoSim(std::optional<double> startTime = {});
    bool IsActive() const { return active; }
    void StopSim() { escape = active; }   // the next round ends the run
    bool HasReachedEnd() const;           // the end item is owned

    // Does what is due: a round, or the next step of a reboot.
    void Step();
    void RunRound();

    // --- Reboots (AutoSimReboots.cpp)

    bool IsTimeToReboot();
    static Cry BankOnReset();
    void InitReboot();
    void HandleAscension();   // runs once the old world is gone and its pay is in the bank
    // Spends the pay of a reboot. A complete run then starts the new world. `source` becomes part of the log file's
    // name.
    void BuyRealityEngineNodesSim(std::string_view source);
    void ResumeRun() { state = SimState::Base; }
    virtual bool AdditionalREFilter(const ItemInfo& item) const;   // false for what was chosen too often in a row

    // For a converted save: buys or gives everything that the player's level opens now or within a second.
    static void UnlockAllSimScore();

    // --- Called by nobody today

    static bool InAdditionalAscensionFilter(const ItemInfo& item) { return item.type == "a_nano"; }

protected:
    void EndSim();
    void ActivateBoost() const;
    // Counts a reboot that has happened, whoever made it.
    void NoteReboot();
    void GetFirstRE();
    PotentialPurchase OptimalNextRE(bool anyCost);
    void BuyReRound(std::string_view source);

    bool active = false;

private:
    void GetToKnowWorld();
    bool IsOver() const;
    void GiveBrain();
    bool MayGoOffline(double after) const;
    std::optional<SimRound> RunOnlineRound();
    SimRound RunOfflineRound(double time);
    Cry TapsOfOneSecond() const;
    Cry PassOnline(double seconds, const Cry& taps);
    bool Buy(const PotentialPurchase& purchase);
    void NoteNewItem(ItemInfo& item);
    void AttemptOpportunisticBuys(const Cry& income);
    SimRound Record(const PotentialPurchase& purchase = {}, double time = 0, const Cry& earnings = {}) const;
    void Keep(SimRound record);
    void ReportFurtherPurchase(const PotentialPurchase& purchase);

    bool IsPersonaReady();
    bool IsToppedLastGrowthReady();
    bool BuyRealityEngineNode(std::vector<std::string>& purchases, CsvWriter& rows);
    void AppendRealityEnginePurchasesCsv(const CsvWriter& rows, std::string_view source);

    bool escape = false;
    bool knowsWorld = false;
    bool ideaTap = false;   // taps bring ideas, too
    bool hitFish = false;
    double timeOnline = 0;         // simulated seconds since the last absence
    double newPurchaseTimer = 0;   // simulated seconds since the last new item
    int roundsWithoutPurchase = 0;
    Cry totalEarnings;
    std::string lastBought = "nothing";

    std::optional<Cry> toppedLastPrev;   // what a reboot would have paid at the last test
    int roundsWithoutChamberGrowth = 0;
    std::filesystem::path realityEnginePurchaseCsvPath;   // each reboot begins a new file
    bool isCsvBroken = false;
};

// A file of automated play in the data folder, with the present time in its name.
std::filesystem::path AutoSimLogFile(std::string_view name);

}   // namespace game
