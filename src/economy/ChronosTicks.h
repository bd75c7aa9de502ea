#pragma once

#include "core/BigNumber.h"
#include "engine/base/Event.h"

namespace game {

// Time tokens: a currency that ticks of the time chambers could earn, and that would strengthen them. Nothing earns or
// spends them yet; what a save holds of them stays in it.
class TickController {
public:
    // Once in every frame of the main simulation in which ticks were completed.
    inline static engine::Event<> onTick;
    static void Update();

    static BigNumber Balance();
    static BigNumber TicksPerInterval();   // what a tick would earn
    static double SecondsForTicks(BigNumber required);
    static bool IsGenerationUnlocked() { return false; }
    static bool TrySpend(BigNumber) { return false; }
    static void ResetForReboot();   // a new run counts anew what it has earned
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

// What time tokens would buy.
class ChronosUpgradeSystem {
public:
    static const std::string& GetTitle(ChronosUpgradeType type);
    static std::string_view GetUnlockId(ChronosUpgradeType type);   // the upgrade that opens it; "" for none
    static BigNumber GetCost(ChronosUpgradeType type, int level = 0);
    static bool IsUpgradeUnlock(std::string_view id);
};

}   // namespace game
