#include "economy/ChronosTicks.h"

#include "economy/TimeChambers.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Lasting.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

using enum ChronosUpgradeType;

namespace {

struct Upgrade {
    const char *levelId, *unlockId;
    std::vector<double> firstCosts;   // of its first levels ...
    double base, growth;              // ... and what the next one costs: each `growth` times the one before
    bool inThreeSteps = false;        // by 2.5, 2 and 2 instead, which is ten in all
};

const Upgrade& Of(ChronosUpgradeType type) {
    static const std::array<Upgrade, 9> UPGRADES = {{
        {"stat_chronos_preload_level", "a_time_token_unlock", {10, 1000, 5000}, 1e4, 10, true},
        {"stat_chronos_idea_knowledge_power_level", "", {}, 100, 2},
        {"stat_chronos_entropy_metabit_power_level", "", {}, 100, 2},
        {"stat_chronos_time_crystals_level", "", {}, 100, 10},
        {"stat_chronos_max_chamber_power_level",
         "a_time_token_doubler_unlock",
         {1e4, 1e5, 5e5, 1e6, 5e6, 1e7, 5e7},
         1e8,
         10},
        {"stat_chronos_entropy_chamber_power_level", "a_time_token_entropy_unlock", {5e5, 2.5e6}, 1e7, 10, true},
        {"stat_chronos_metabit_chamber_power_level", "a_time_token_metabit_unlock", {}, 1e6, 10},
        {"stat_chronos_idea_chamber_power_level", "a_time_token_idea_unlock", {5e5, 2.5e6}, 1e7, 10, true},
        {"stat_chronos_knowledge_chamber_power_level", "a_time_token_knowledge_unlock", {}, 1e6, 10},
    }};
    return UPGRADES.at(size_t(type));
}

}   // namespace

void TickController::Update() {
    static engine::Lasting<double> completed = 0;
    double before = std::exchange(*completed, TimeChamberClock::CompletedIntervals());
    if (completed <= before) return;
    upgradeStats().MarkStale();
    onTick.Raise();
}

BigNumber TickController::Balance() { return Max("stat_chronos_ticks"_item->BigOwned(), 0); }

BigNumber TickController::TicksPerInterval() {
    double power = 1;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(EffectMetaType::TIME_CRYSTAL_TICK_POWER))
        if (item->OwnsAnyAmountOf()) power = std::max(power, effect->production);
    return power;
}

double TickController::SecondsForTicks(BigNumber required) {
    return (Ceiling(Max(required, 0) / TicksPerInterval()) * TimeChamberClock::IntervalSeconds()).ToDouble();
}

void TickController::ResetForReboot() { "stat_chronos_ticks_earned"_item->SetOwned(0); }

const std::string& ChronosUpgradeSystem::GetTitle(ChronosUpgradeType type) {
    return ItemInfo::FindItem(Of(type).levelId).DisplayName();
}
std::string_view ChronosUpgradeSystem::GetUnlockId(ChronosUpgradeType type) { return Of(type).unlockId; }

BigNumber ChronosUpgradeSystem::GetCost(ChronosUpgradeType type, int level) {
    const Upgrade& upgrade = Of(type);
    int known = int(upgrade.firstCosts.size());
    if (level < known) return upgrade.firstCosts[size_t(std::max(level, 0))];
    constexpr std::array STEPS = {1., 2.5, 5.};
    int more = level - known;
    if (upgrade.inThreeSteps) return upgrade.base * STEPS[size_t(more % 3)] * Pow(BigNumber(upgrade.growth), more / 3);
    return upgrade.base * Pow(BigNumber(upgrade.growth), more);
}

bool ChronosUpgradeSystem::IsUpgradeUnlock(std::string_view id) {
    for (int type = 0; type <= int(KnowledgeChamberPower); ++type)
        if (!id.empty() && Of(ChronosUpgradeType(type)).unlockId == id) return true;
    return false;
}

}   // namespace game
