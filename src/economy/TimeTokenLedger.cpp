/*
 * Counts whole intervals of a run's clock into tokens and keeps the account in the owned amounts
 * and progress fields of statistic items. Read builds a ledger by value, the accumulator's methods
 * change that copy alone, and nothing lasts until Write stores it. IsOfRun decides whether the
 * stored figures of a run still count.
 */
#include "economy/TimeTokenLedger.h"

#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

void ChronosTickAccumulator::AdvanceTo(double seconds, bool generate) {
    // An equal time passes, so that a caller can have Phase worked out again after changing
    // IntervalSeconds.
    if (ElapsedSeconds > seconds) return;
    if (generate) {
        // Counting the ends of intervals keeps partial ones across calls: with 10 s, going from 18
        // to 31 passes 20 and 30, so 3 - 1 = 2 yields.
        BigNumber gain = Yield * (std::floor(seconds / IntervalSeconds) - std::floor(ElapsedSeconds / IntervalSeconds));
        for (BigNumber* amount : {&Balance, &Earned, &LifetimeEarned}) *amount += gain;
    }
    Phase = std::fmod(seconds, IntervalSeconds) / IntervalSeconds;
    ElapsedSeconds = seconds;
}

bool ChronosTickAccumulator::TrySpend(BigNumber amount) {
    if (!amount.IsFinite() || amount <= 0 || amount > Balance) return false;
    Balance -= amount;
    return true;
}

double ChronosTickAccumulator::SecondsToEarn(BigNumber requiredTicks) const {
    if (requiredTicks <= 0) return 0;
    // Tokens come at the ends of intervals, hence the rounding up: 5 tokens at Yield 2 take 3
    // intervals, and at Phase 0.5 that leaves 2.5 * 10 s = 25 s.
    BigNumber seconds = (Ceiling(requiredTicks / Yield) - Phase) * IntervalSeconds;
    return std::min(seconds.ToDouble(), std::numeric_limits<double>::max());
}

static BigNumber ValidAmount(const ItemInCode& item) {
    const BigNumber& value = item->BigOwned();
    return value.IsFinite() && value > 0 ? value : 0;
}
static double ValidProgress(const ItemInCode& item) {
    return std::isfinite(item->progress) && item->progress > 0 ? item->progress : 0;
}

// Runs are stored one higher, so a statistic still at 0 does not match run 0.
bool ChronosTickCurrency::IsOfRun(double run) { return "stat_chronos_tick_run"_item->owned() == run + 1; }

ChronosTickAccumulator ChronosTickCurrency::Read(double run) {
    ChronosTickAccumulator ledger;
    BigNumber earned = ValidAmount("stat_chronos_ticks_earned"_item);
    ledger.Balance = ValidAmount("stat_chronos_ticks"_item);
    ledger.LifetimeEarned = Max(ValidAmount("stats_chronos_ticks_lifetime"_item), earned);
    if (!IsOfRun(run)) return ledger;
    ledger.Earned = earned;
    ledger.Phase = std::min(ValidProgress("stat_chronos_ticks"_item), 1.0);
    ledger.ElapsedSeconds = ValidProgress("stat_chronos_ticks_earned"_item);
    ledger.Yield = Max(ValidAmount("stat_chronos_tick_yield"_item), 1);
    return ledger;
}

void ChronosTickCurrency::Write(const ChronosTickAccumulator& ledger, double run) {
    "stat_chronos_ticks"_item->SetOwned(ledger.Balance);
    "stat_chronos_ticks"_item->progress = ledger.Phase;
    "stat_chronos_ticks_earned"_item->SetOwned(ledger.Earned);
    "stat_chronos_ticks_earned"_item->progress = ledger.ElapsedSeconds;
    "stat_chronos_tick_speed"_item->SetOwned(1);
    "stat_chronos_tick_yield"_item->SetOwned(ledger.Yield);
    "stat_chronos_tick_run"_item->SetOwned(run + 1);
    "stats_chronos_ticks_lifetime"_item->SetOwned(ledger.LifetimeEarned);
}

double ChronosTickCurrency::PowerMultiplier() {
    double power = 1;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(EffectMetaType::TIME_CRYSTAL_TICK_POWER))
        if (item->OwnsAnyAmountOf()) power = std::max(power, effect->production);
    return power;
}

}   // namespace game
