#pragma once

#include "core/Cry.h"
#include "missions/rules/TreeType.h"

namespace game {

struct Mission;

// Where the game tells the missions what the player has done. Outside the main simulation none of it counts;
// only the logits that are spent there are noted, and count at home.
class PrimaryMissionInteractionProgress {
public:
    using TreeType = MissionsV2::TreeType;

    static void CreditActiveMission(std::string_view key, double amount, TreeType treeType = TreeType::NONE);
    static bool CanCreditPrimaryMission(double amount);

    static void CreditTapValue(CurrencyType currencyType, const Cry& value);   // only for taps by the player's own hand
    static void CreditTimeFluxUse() { CreditActiveMission("stat_time_flux_used", 1); }
    static void CreditGoldenCharge() { CreditActiveMission("stat_quantum_charge", 1); }
    static void CreditNanobotTrigger() { CreditActiveMission("stat_nanobots_triggered", 1); }
    static void CreditShootingStar() { CreditActiveMission("stat_shooting_star_tapped", 1); }
    static void CreditLogitsSpent(double amount);
    static void CreditLogitsSpentElsewhere();

    static double GetDeltaSourceValue(std::string_view key);   // 0 for a key that has no source

    // --- The same keys in rank missions, which keep their baseline in `currentTrackedValue`. There 0 means that no
    // baseline was ever taken, so a baseline of nothing is written as the smallest number above it.

    static constexpr double DeltaBaselineUnset = -1;
    static constexpr double DeltaBaselineInitializedAtZero = std::numeric_limits<double>::denorm_min();

    // The next two functions answer whether the mission goes by a key of the catalogue.
    static bool TryUpdateCollectMission(Mission& mission);
    static bool HandleResetUncompletedMission(Mission& mission);
    static void UpdateDeltaSourceMission(Mission& mission, double sourceValue);
    static double EncodeDeltaBaseline(double value);
    static double DecodeDeltaBaseline(double value);

    // --- For tests and tools

    static void PrepareMissionActivation(Mission& mission);
    static bool IsMissionComplete(const Mission& mission);
};

}   // namespace game
