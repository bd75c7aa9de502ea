#pragma once

#include "core/BigNumber.h"
#include "core/CurrencyType.h"
#include "engine/base/Time.h"

namespace game {

class ItemInfo;
struct UpgradeDetails;

// What the player's upgrades make of the nanobots. Upgrades come in families: an item belongs to one by the beginning
// of its id, or by an effect that names it. Families are listed once for each registry, and have a handful of items.
class NanobotUpgradeStats {
public:
    // --- Tapping

    static double GetTapRatePerSecond();   // taps of one nanobot a second
    static double GetTapInterval();
    static double GetTapPowerScale();                             // a nanobot's tap as a part of the player's
    static double GetNanobotTapPowerScale();                      // GetTapPowerScale, or 1 where the fleet doesn't work
    static BigNumber GetNanobotTapPower(CurrencyType currency);   // what a tap brings: entropy or ideas, else 0

    // --- Buying

    static double GetBuyTickDurationSeconds();
    static double GetConfiguredBuyTravelDurationSeconds();
    static int GetGeneratorBuyCount();
    static int GetGeneratorBuyCount(int additionalGeneratorCount);   // with so many by upgrades

    // --- The run and the fleet

    static int GetActiveDurationSeconds();
    static double GetNanobotResetTimer_Seconds();
    static engine::Duration GetNanobotResetTimer_Timespan();
    static int GetExtraPremiumNanobotCount();   // nanobots without a slot

    // --- Abilities

    static bool HasBuyAbility();
    static bool HasAutoStartAfterReboot();
    static bool HasAutoStartBoost();
    static bool ShouldApplyAutoStartBoost();   // a run that began by itself goes twice as fast
    static bool EventNanobotsUnlocked();
    static bool MesozoicNanobotsUnlocked();
    static bool BeyondNanobotsUnlocked();

    // --- Single upgrades

    // What each item of this item's family gives, by id. Empty for an item without a family.
    static std::vector<UpgradeDetails> GetUpgradeDetailsForItem(const ItemInfo& item);

    // --- For tests and tools

    static engine::Duration GetActiveDuration() { return engine::Duration::Seconds(GetActiveDurationSeconds()); }
};

}   // namespace game
