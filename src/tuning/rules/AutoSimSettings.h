#pragma once

#include "tuning/rules/ReportDefinition.h"

namespace engine {
class DataFile;
}

namespace game {

enum class AutoMode { COMPLETE, SKIP, OFFLINE, REALITY, BUY };
// Only Casual buys in another way: it takes what is new first. The others are names for a run.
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

    int consecutiveMax = 10;   // so often the same item is the best in a row; then something else is
    // From this time on, generators come in numbers that add such a part to the income.
    double startMinImproveAt = 3600, minImprovementThreshold = 0.05f, secondaryImprovementThreshold = 0.01f;
    double yAxisPriorityWeight = 0;   // above 0, what stands higher in the tree is worth more
    int maxOpportunisticBuysPerRound = 20;
    double newPurchaseThreshold = 18000;   // a longer wait for something new is worth a warning

    // -- Here and away

    double windUpTime = 0;   // nobody leaves before
    double maxOnlineTime = 14400, offlineTime = 14400;

    // -- Reboots

    int maxRoundsWithoutPurchase = 0;   // the patience of a Tortoise
    // ToppedLast waits so many rounds for the pay to grow by this part, and longer with each reboot.
    double toppedLastMeaningfulGrowthFraction = 0.01;
    int maxRoundsWithoutChamberGrowth = 20, roundsWithoutChamberGrowthPerPrestige = 2;
    int maxRoundsWithoutChamberGrowthCap = 200;
    int maxBuyAttempts = 300;   // in the reality engine, after one reboot

    // -- Records

    bool logRealityEnginePurchasesCsv = false;
    int monitorPort = 8787;
    ReportDefinition rd;
};

}   // namespace game
