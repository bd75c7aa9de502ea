#pragma once

#include "core/BigNumber.h"
#include "engine/base/Event.h"

namespace game {

// Time tokens: a currency that ticks of the time chambers could earn, and that would strengthen them. Nothing earns or
// spends them yet; what a save holds of them stays in it.
class TickController {
public:
    // Raised once in every frame of the main simulation in which ticks were completed.
    inline static engine::Event<> onTick;
    static void Update();

    // --- The ledger (TimeTokenLedger.h). Without a ledger, these functions read 0 and do nothing.

    static BigNumber Balance();
    static BigNumber ticks();                          // earned in this run
    static BigNumber TicksPerInterval();               // how many tokens a tick would earn
    static double SecondsToEarn(BigNumber required);   // from now
    static bool IsGenerationUnlocked() { return false; }
    static bool TrySpend(BigNumber) { return false; }

    // True while the main simulation runs, and the time of the player's absence has been counted.
    static bool IsClockReady();
    static double Now();                           // seconds of the run, or where BeginTimeAdvance has put them
    static void Synchronize();                     // brings the ledger up to Now
    inline static engine::Event<> OnSynchronize;   // raised before the ledger moves: research finishes what is due

    // To be called around a jump of the run's clock. The ledger then waits for the clock to catch up.
    static void BeginTimeAdvance(double seconds);
    static void EndTimeAdvance();
    // To be called around a change of what ticks earn. Up to the time when research was complete, the old rate counts.
    static void BeforeResearchChange(std::optional<engine::TimePoint> completionTime = {});
    static void AfterResearchChange();

    static void ResetForReboot();   // a new run counts anew what it has earned

    // --- For tests and tools

    static BigNumber LifetimeTicks();
    static BigNumber totalTicks();                       // ticks(), and what the present interval has brought so far
    static double SecondsForTicks(BigNumber required);   // in whole intervals
    static double ConvertTicksToTime(double count);
    static double ConvertTimeToTicks(double seconds);
};

enum class ChronosUpgradeType : int {
    Preload,
    IdeaKnowledgePower,
    EntropyMetabitPower,
    TimeCrystals,
    CrystalYield,
    EntropyChamberPower,
    MetabitChamberPower,
    IdeaChamberPower,
    KnowledgeChamberPower,
};

// The upgrades that time tokens would buy.
class ChronosUpgradeSystem {
public:
    static const std::string& GetTitle(ChronosUpgradeType type);
    static BigNumber GetCost(ChronosUpgradeType type, int level = 0);
    static bool IsUpgradeUnlock(std::string_view id);
    static int GetLevel(ChronosUpgradeType) { return 0; }
    static void Purchase(ChronosUpgradeType) {}   // nothing is sold yet, so no token is taken either
    static bool IsUnlocked() { return TickController::IsGenerationUnlocked(); }
    static bool HasPowerUpgrades();   // levels or research have strengthened the chambers

    // --- What the levels give

    static double PreloadSeconds();   // what the chambers of each run begin with
    static double ChamberSeconds();   // what they hold now
    static double ChamberTicks();
    static BigNumber TimeCrystalsMultiplier();   // both multiply the tokens of a tick
    static BigNumber CrystalYieldMultiplier();
    // The factors of the chambers' limits. Research strengthens those for entropy and ideas, too.
    static double EntropyPowerMultiplier();
    static double MetabitPowerMultiplier();
    static double IdeaPowerMultiplier();
    static double KnowledgePowerMultiplier();
    static double MatrixEntropyMultiplier();   // the part of research in them
    static double MatrixIdeaMultiplier();

    // --- For tests and tools

    static constexpr double ChamberPowerPerLevel = 2;
    static bool IsChamberPowerUpgrade(ChronosUpgradeType type) {
        return type >= ChronosUpgradeType::EntropyChamberPower && type <= ChronosUpgradeType::KnowledgeChamberPower;
    }
    // The factor that a level of one of the power upgrades gives.
    static double GetPowerMultiplier(ChronosUpgradeType type, int level);
    // The factor of a chamber: from its own upgrade, from the one that it shares, and from research.
    static double GetCombinedPowerMultiplier(ChronosUpgradeType legacyGroup, int currencyLevel,
                                             double matrixMultiplier);
    static std::string_view GetLevelId(ChronosUpgradeType type);    // the statistic that would keep the level
    static std::string_view GetUnlockId(ChronosUpgradeType type);   // the upgrade that opens this type; "" for none

    // --- Called by nobody today

    // Older upgrades strengthen two chambers at once, the newer ones a single chamber.
    static bool IsLegacyPowerUpgrade(ChronosUpgradeType type) {
        return type == ChronosUpgradeType::IdeaKnowledgePower || type == ChronosUpgradeType::EntropyMetabitPower;
    }
};

}   // namespace game
