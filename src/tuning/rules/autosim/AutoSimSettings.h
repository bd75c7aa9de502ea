#pragma once

#include "tuning/rules/autosim/ReportDefinition.h"

namespace engine {
class DataFile;
}

namespace game {

enum class AutoMode { COMPLETE, SKIP, OFFLINE, REALITY, BUY };
// Casual buys new things first. The others only name a run, and change nothing.
enum class PersonaDefaults { Custom, Casual, FreeToPlay, Dolphin, Whale };
enum class RebootPersona { Curated, Hare, Tortoise, TimeChamber, CuratedTortoise, CuratedChamber, ToppedLast };
enum class PurchaseMode { Optimal, Cheapest };
enum class BoostLevel { None, Basic, Max = 3 };

// Who plays, and for how long. Times are simulated seconds.
struct AutoSimSettings {
    static const AutoSimSettings& Loaded();   // content/economy/autoplay.txt
    static AutoSimSettings Read(const engine::DataFile& file);

    PersonaDefaults persona = PersonaDefaults::Custom;
    PurchaseMode mode = PurchaseMode::Optimal;
    RebootPersona rebootPersona = RebootPersona::Curated;
    BoostLevel boost = BoostLevel::None;
    int tapsPerSecond = 0;
    int seed = 1;

    std::string startAt = "item_sun";   // is bought as soon as it can be
    std::string endAt = "k_optimized_human";
    int maxRounds = 20000;

    // -- Purchases

    int consecutiveMax = 10;   // how often in a row the same item may be chosen
    // From this time on, generators are bought in such numbers that they raise the income by at least this part.
    double startMinImproveAt = 3600, minImprovementThreshold = 0.05f, secondaryImprovementThreshold = 0.01f;
    double yAxisPriorityWeight = 0;   // above 0, what stands higher in the tree is worth more
    int maxOpportunisticBuysPerRound = 20;
    double newPurchaseThreshold = 18000;   // a longer wait for something new is worth a warning

    // -- Times of play and of absence

    double windUpTime = 0;   // no absence before this time
    double maxOnlineTime = 14400, offlineTime = 14400;

    // -- Reboots

    int maxRoundsWithoutPurchase = 0;   // a Tortoise reboots after more such rounds
    // ToppedLast reboots when the pay hasn't grown by this part for so many rounds, which grow with each reboot.
    double toppedLastMeaningfulGrowthFraction = 0.01;
    int maxRoundsWithoutChamberGrowth = 20, roundsWithoutChamberGrowthPerPrestige = 2;
    int maxRoundsWithoutChamberGrowthCap = 200;
    int maxBuyAttempts = 300;   // attempts in the reality engine, after one reboot

    // -- Records

    bool logRealityEnginePurchasesCsv = false;
    int monitorPort = 8787;
    ReportDefinition rd;
};

}   // namespace game
