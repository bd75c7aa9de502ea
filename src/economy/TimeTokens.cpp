/*
 * Carries the token ledger along the run's clock and works out the costs and factors of upgrades.
 * Operations on the ledger bind a fresh copy from its items; Change writes the copy back, while
 * the reading functions throw it away. Time that has passed is paid at the rate stored in the
 * ledger, and SetCurrentRates then brings in the new one, so callers advance first and change
 * rates second. Update synchronizes and then announces completed intervals. Between
 * BeginTimeAdvance and EndTimeAdvance, advancingTo stands in for the clock.
 */
#include "economy/TimeTokens.h"

#include "core/GameScene.h"
#include "economy/TimeChambers.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokenLedger.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Lasting.h"
#include "items/ItemLiterals.h"

namespace game {

using enum ChronosUpgradeType;

namespace {

struct Upgrade {
    const char *levelId, *unlockId;
    std::vector<double> firstCosts;   // the costs of the first levels
    double base, growth;              // cost of the next level; each further one costs `growth` times the one before
    bool inThreeSteps = false;   // instead, three levels cost 2.5, 2 and 2 times the one before, which is ten in all
};

// The rows stand in the order of ChronosUpgradeType, which serves as the index, so a new type
// needs its row at the same place. at() throws for a value beyond the table.
const Upgrade& Of(ChronosUpgradeType type) {
    static const std::array<Upgrade, 9> UPGRADES = {{
        {"stat_chronos_preload_level"_id, "a_time_token_unlock", {10, 1000, 5000}, 1e4, 10, true},
        {"stat_chronos_idea_knowledge_power_level"_id, "", {}, 100, 2},
        {"stat_chronos_entropy_metabit_power_level"_id, "", {}, 100, 2},
        {"stat_chronos_time_crystals_level"_id, "", {}, 100, 10},
        {"stat_chronos_max_chamber_power_level"_id,
         "a_time_token_doubler_unlock",
         {1e4, 1e5, 5e5, 1e6, 5e6, 1e7, 5e7},
         1e8,
         10},
        {"stat_chronos_entropy_chamber_power_level"_id, "a_time_token_entropy_unlock", {5e5, 2.5e6}, 1e7, 10, true},
        {"stat_chronos_metabit_chamber_power_level"_id, "a_time_token_metabit_unlock", {}, 1e6, 10},
        {"stat_chronos_idea_chamber_power_level"_id, "a_time_token_idea_unlock", {5e5, 2.5e6}, 1e7, 10, true},
        {"stat_chronos_knowledge_chamber_power_level"_id, "a_time_token_knowledge_unlock", {}, 1e6, 10},
    }};
    return UPGRADES.at(size_t(type));
}

engine::Lasting<std::optional<double>> advancingTo;

using Ledger = ChronosTickAccumulator;

void SetCurrentRates(Ledger& ledger) {
    ledger.IntervalSeconds = TimeChamberClock::IntervalSeconds();
    // Moves nowhere and earns nothing, but works out Phase for the new interval: 25 s is half way
    // through an interval of 10 s and a quarter through one of 20 s.
    ledger.AdvanceTo(ledger.ElapsedSeconds, false);
    ledger.Yield = ChronosUpgradeSystem::TimeCrystalsMultiplier() * ChronosUpgradeSystem::CrystalYieldMultiplier() *
                   ChronosTickCurrency::PowerMultiplier();
}

// The ledger lives in its items, so that every save and every registry has the current one.
std::optional<Ledger> TryBind() {
    if (!"stat_chronos_ticks"_item.OrNull()) return {};
    double run = "stat_ascend"_item->owned();
    Ledger ledger = ChronosTickCurrency::Read(run);
    ledger.IntervalSeconds = TimeChamberClock::IntervalSeconds();
    // A ledger from an earlier run starts at the present time, without pay for the time before.
    // Nothing is stored here, so readings repeat this until a Change writes the run.
    if (!ChronosTickCurrency::IsOfRun(run)) {
        ledger.AdvanceTo(TickController::Now(), false);
        SetCurrentRates(ledger);
    }
    return ledger;
}

// The change works on a copy that is written back whole, so a Change nested in another would have
// its result overwritten by the outer one.
void Change(const auto& change) {
    std::optional<Ledger> ledger = TryBind();
    if (!ledger) return;
    change(*ledger);
    ChronosTickCurrency::Write(*ledger, "stat_ascend"_item->owned());
}

void AdvanceTo(double seconds) {
    Change([=](Ledger& ledger) { ledger.AdvanceTo(seconds, TickController::IsGenerationUnlocked()); });
}

BigNumber Reading(BigNumber Ledger::* amount) {
    std::optional<Ledger> ledger = TryBind();
    return ledger ? *ledger.*amount : 0;
}

}   // namespace

void TickController::Update() {
    Synchronize();
    static engine::Lasting<double> completed = 0;
    double before = std::exchange(*completed, TimeChamberClock::CompletedIntervals());
    // Several intervals completed since the last call raise one event. A count that went down is
    // remembered but raises nothing.
    if (completed <= before) return;
    // Chamber factors can depend on the time held, so the statistics must be stale before
    // listeners of onTick read them.
    upgradeStats().MarkStale();
    onTick.Raise();
}

BigNumber TickController::Balance() { return Reading(&Ledger::Balance); }
BigNumber TickController::ticks() { return Reading(&Ledger::Earned); }
BigNumber TickController::LifetimeTicks() { return Reading(&Ledger::LifetimeEarned); }
BigNumber TickController::TicksPerInterval() { return Reading(&Ledger::Yield); }

BigNumber TickController::totalTicks() {
    std::optional<Ledger> ledger = TryBind();
    // With 40 earned, Yield 4 and Phase 0.5 this is 42; the last 2 are not part of Earned yet.
    return ledger ? ledger->Earned + ledger->Yield * ledger->Phase : 0;
}

double TickController::ConvertTicksToTime(double count) { return count * TimeChamberClock::IntervalSeconds(); }
double TickController::ConvertTimeToTicks(double seconds) { return seconds / TimeChamberClock::IntervalSeconds(); }

double TickController::SecondsToEarn(BigNumber required) {
    std::optional<Ledger> ledger = TryBind();
    return ledger ? ledger->SecondsToEarn(required) : ConvertTicksToTime(required.ToDouble());
}

double TickController::SecondsForTicks(BigNumber required) {
    Ledger ledger = TryBind().value_or(Ledger());
    ledger.Phase = 0;
    return ledger.SecondsToEarn(required);
}

bool TickController::IsClockReady() {
    if (!GameScene::IsMainSim() || !TimeManager::initIncomeCheckOver) return false;
    const std::optional<engine::TimePoint>& lastSeen = TimeManager::instance().mainKeys.idleAway;
    return lastSeen && (engine::clocks().Utc() - *lastSeen).Seconds() < 5;
}

double TickController::Now() { return advancingTo->value_or(TimeChamberClock::ElapsedSeconds()); }

void TickController::Synchronize() {
    // Research that finishes on the way calls this function again.
    static bool synchronizing = false;
    if (synchronizing || !IsClockReady()) return;
    struct Guard {
        Guard() { synchronizing = true; }
        ~Guard() { synchronizing = false; }
    } guard;
    // Must come before Change, which copies the ledger: what listeners write through
    // BeforeResearchChange would otherwise be overwritten.
    OnSynchronize.Raise();
    Change([](Ledger& ledger) {
        ledger.AdvanceTo(Now(), IsGenerationUnlocked());
        SetCurrentRates(ledger);
    });
}

// Now already returns the target if one is set, so a second call before EndTimeAdvance adds to the
// first.
void TickController::BeginTimeAdvance(double seconds) {
    Synchronize();
    *advancingTo = Now() + seconds;
}

void TickController::EndTimeAdvance() {
    // Must run while the target is set, since Now falls back to the clock after the reset. The
    // ledger may then be ahead of the clock, and its AdvanceTo ignores earlier times until the
    // clock has caught up.
    if (*advancingTo) AdvanceTo(Now());
    advancingTo->reset();
}

void TickController::BeforeResearchChange(std::optional<engine::TimePoint> completionTime) {
    // Research completed 30 s ago is settled up to Now() - 30, and a completion time still ahead
    // counts as now. A ledger already beyond that point stays where it is.
    double since = completionTime ? (engine::clocks().Utc() - *completionTime).Seconds() : 0;
    AdvanceTo(Now() - std::max(since, 0.0));
}

void TickController::AfterResearchChange() { Change(SetCurrentRates); }

void TickController::ResetForReboot() {
    Change([](Ledger& ledger) {
        ledger.Earned = 0;
        ledger.ElapsedSeconds = 0;
        // Comes after the zeroing, so that Phase is worked out as 0 too. Balance and
        // LifetimeEarned carry on.
        SetCurrentRates(ledger);
    });
}

double ChronosUpgradeSystem::PreloadSeconds() { return GetLevel(Preload) * 3600; }
double ChronosUpgradeSystem::ChamberSeconds() { return TimeChamberClock::Seconds() + PreloadSeconds(); }
double ChronosUpgradeSystem::ChamberTicks() { return ChamberSeconds() / TimeChamberClock::BaseIntervalSeconds; }

BigNumber ChronosUpgradeSystem::TimeCrystalsMultiplier() { return Pow(BigNumber(2), GetLevel(TimeCrystals)); }
BigNumber ChronosUpgradeSystem::CrystalYieldMultiplier() { return Pow(BigNumber(2), GetLevel(CrystalYield)); }

double ChronosUpgradeSystem::GetPowerMultiplier(ChronosUpgradeType type, int level) {
    // At level 3 a chamber upgrade gives 2^3 = 8, another type 1 + 0.05 * 3 = 1.15.
    return IsChamberPowerUpgrade(type) ? std::pow(ChamberPowerPerLevel, level) : 1 + 0.05 * level;
}

double ChronosUpgradeSystem::GetCombinedPowerMultiplier(ChronosUpgradeType legacyGroup, int currencyLevel,
                                                        double matrixMultiplier) {
    return std::pow(ChamberPowerPerLevel, currencyLevel) * GetPowerMultiplier(legacyGroup, GetLevel(legacyGroup)) *
           matrixMultiplier;
}

double ChronosUpgradeSystem::MatrixEntropyMultiplier() {
    return TimeChamber::ResearchedBoost(TimeChamber::Kind::Entropy);
}
double ChronosUpgradeSystem::MatrixIdeaMultiplier() { return TimeChamber::ResearchedBoost(TimeChamber::Kind::Idea); }

double ChronosUpgradeSystem::EntropyPowerMultiplier() {
    return GetCombinedPowerMultiplier(EntropyMetabitPower, GetLevel(EntropyChamberPower), MatrixEntropyMultiplier());
}
double ChronosUpgradeSystem::MetabitPowerMultiplier() {
    return GetCombinedPowerMultiplier(EntropyMetabitPower, GetLevel(MetabitChamberPower), 1);
}
double ChronosUpgradeSystem::IdeaPowerMultiplier() {
    return GetCombinedPowerMultiplier(IdeaKnowledgePower, GetLevel(IdeaChamberPower), MatrixIdeaMultiplier());
}
double ChronosUpgradeSystem::KnowledgePowerMultiplier() {
    return GetCombinedPowerMultiplier(IdeaKnowledgePower, GetLevel(KnowledgeChamberPower), 1);
}

bool ChronosUpgradeSystem::HasPowerUpgrades() {
    return EntropyPowerMultiplier() > 1 || MetabitPowerMultiplier() > 1 || IdeaPowerMultiplier() > 1 ||
           KnowledgePowerMultiplier() > 1;
}

const std::string& ChronosUpgradeSystem::GetTitle(ChronosUpgradeType type) {
    return ItemInfo::FindItem(GetLevelId(type)).DisplayName();
}
std::string_view ChronosUpgradeSystem::GetLevelId(ChronosUpgradeType type) { return Of(type).levelId; }
std::string_view ChronosUpgradeSystem::GetUnlockId(ChronosUpgradeType type) { return Of(type).unlockId; }

BigNumber ChronosUpgradeSystem::GetCost(ChronosUpgradeType type, int level) {
    const Upgrade& upgrade = Of(type);
    int known = int(upgrade.firstCosts.size());
    if (level < known) return upgrade.firstCosts[size_t(std::max(level, 0))];
    constexpr std::array STEPS = {1., 2.5, 5.};
    // Levels past the listed costs are counted from 0 again. Preload lists three, so level 3 costs
    // 1e4, levels 4 and 5 cost 2.5e4 and 5e4, and level 6 begins the next three at 1e5.
    int more = level - known;
    if (upgrade.inThreeSteps) return upgrade.base * STEPS[size_t(more % 3)] * Pow(BigNumber(upgrade.growth), more / 3);
    return upgrade.base * Pow(BigNumber(upgrade.growth), more);
}

bool ChronosUpgradeSystem::IsUpgradeUnlock(std::string_view id) {
    // KnowledgeChamberPower has to stay the last type, or the loop misses those after it. Types
    // without an unlock hold an empty id, so an empty id must not match them.
    for (int type = 0; type <= int(KnowledgeChamberPower); ++type)
        if (!id.empty() && Of(ChronosUpgradeType(type)).unlockId == id) return true;
    return false;
}

}   // namespace game
