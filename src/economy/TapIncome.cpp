#include "economy/TapIncome.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/ShootingStarController.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Random.h"
#include "items/BeyondCards.h"
#include "items/CardTables.h"
#include "items/EventData.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

using enum CurrencyType;

// What strengthens a tap: statistics of the main simulation, and what an event's own upgrades act on.
struct TapUpgrades {
    Stat flat, percent, multiplier, critical;
    const char *flatEffect, *percentEffect, *multiplierEffect;
};
constexpr TapUpgrades ENTROPY_TAP{Stat::entropyTapFlat,     Stat::entropyTapPercent, Stat::entropyTapMultiplier,
                                  Stat::entropyTapCritical, "effect_zez_offer"_id,   "effect_zez_tap_precent"_id,
                                  "effect_zez_tap"_id};
constexpr TapUpgrades IDEA_TAP{Stat::ideaTapFlat,     Stat::ideaTapPercent,   Stat::ideaTapMultiplier,
                               Stat::ideaTapCritical, "effect_idea_offer"_id, "effect_idea_tap_precent"_id,
                               "effect_idea_tap"_id};
const TapUpgrades& UpgradesOf(CurrencyType currency) { return currency == IDEA ? IDEA_TAP : ENTROPY_TAP; }

bool HasUpgrades(CurrencyType currency) { return currency == ZEZ || currency == IDEA; }

// The value of a tap before any upgrade.
BigNumber BaseValue(CurrencyType currency) {
    const LTEData* event = LTEData::playing;
    double base = event && currency == ZEZ ? event->tapValue : 1;
    return Constants::DEBUG_TIME_SCALE * (base * Calculator::CalculateEnhancementEffect(0));
}

// Upgrades add amounts and parts of the income, and multiply the sum.
BigNumber MainValue(CurrencyType currency) {
    UpgradeStatsManager& stats = upgradeStats();
    const TapUpgrades& tap = UpgradesOf(currency);
    BigNumber income = Calculator::CalculateAddedIncome(1).GetField(SlotOf(currency));
    return (1 + stats[tap.flat] + stats[tap.percent] * income) * stats[tap.multiplier];
}

template <class CycleOf>
Cry IncomeOfBars(CycleOf cycleOf) {
    Cry income;
    for (ItemInfo* bar : ItemInfoCacher::GetSimOriginProgressBars(GameScene::Simulation())) {
        if (!bar->OwnsAnyAmountOf()) continue;
        BigNumber cycle = std::invoke(cycleOf, *bar);
        if (cycle > 0) income += bar->ProgressBarCompletePaymentForAmount(bar->owned()) / cycle;
    }
    return income;
}

double OwnedStrength(std::string_view target) {
    double sum = 0;
    for (auto [item, effect] : ItemInfoCacher::GetEffectsOn(target))
        if (item->OwnsAnyAmountOf()) sum += effect->production;
    return sum;
}

// A small part of what the bars bring in a minute.
BigNumber FossilsOfBars() { return Calculator::CalculateAddedProgIncome(60, true).f / 60 / 40; }

// Only upgrades of the event itself count, each once. What the player owns elsewhere has no part in it.
BigNumber EventValue(CurrencyType currency) {
    BigNumber income = Calculator::CalculateAddedIncome(1).GetField(SlotOf(currency));
    if (currency == ZEZ) income += IncomeOfBars(&ItemInfo::GetClock).a;
    BigNumber value = BaseValue(currency) + 0.05 * income;
    if (currency == DINO) return value + FossilsOfBars();
    if (!HasUpgrades(currency)) return value;
    const TapUpgrades& tap = UpgradesOf(currency);
    double flat = OwnedStrength(tap.flatEffect) * (currency == ZEZ ? Calculator::CalculateEnhancementEffect(0) : 1);
    value += flat + OwnedStrength(tap.percentEffect) * income;
    for (auto [item, effect] : ItemInfoCacher::GetEffectsOn(tap.multiplierEffect))
        if (item->OwnsAnyAmountOf()) value *= effect->production + 1;
    return value;
}

// In the Beyond, taps feel only the sum of what speeds a bar up, not the product.
BigNumber CycleForTaps(const ItemInfo& bar) {
    BigNumber speed;
    for (BigNumber factor : {bar.CalAndReadIncomeMultiplier(), BigNumber(bar.CalEpicSpeedMultiplier()),
                             BigNumber(bar.CalRareSpeedMultipler())})
        if (factor > 1) speed += factor;
    return speed > 0 ? bar.CycleSeconds() / speed : bar.CycleSeconds();
}

BigNumber StardustValue() {
    BigNumber value = BaseValue(ZEZ) + 0.01 * IncomeOfBars(CycleForTaps).a;
    if ("s_ecliptic"_item->OwnedInt() >= 1) value *= 2 + ClickMultiplierRareBeyond[*"s_ecliptic"_item];
    for (float bonus : BeyondCards::BonusesFor("s_click_power")) value *= 1 + bonus;
    return value;
}

BigNumber FossilValue() {
    BigNumber value = BaseValue(DINO) + FossilsOfBars();
    int level = "d_ammonoidea"_item->OwnedInt();
    return level >= 1 ? value * (1 + ClickMultiplierRare[level]) : value;
}

}   // namespace

BigNumber TapIncome::ValueOf(CurrencyType currency) {
    if (GameScene::IsEventScene()) return EventValue(currency);
    if (currency == DINO) return FossilValue();
    if (GameScene::IsBeyond()) return currency == ZEZ ? StardustValue() : BaseValue(currency);
    return HasUpgrades(currency) ? MainValue(currency) : BaseValue(currency);
}

TapIncome::Paid TapIncome::Pay(CurrencyType currency, double scale, bool allowCritical) {
    constexpr double CRITICAL = 2, SHOOTING_STAR = 30;
    bool canBeCritical = allowCritical && GameScene::IsMainSim() && HasUpgrades(currency);
    Paid paid{.isCritical =
                  canBeCritical && engine::random().Chance(upgradeStats().Number(UpgradesOf(currency).critical))};
    if (paid.isCritical) scale *= CRITICAL;
    // In an event a strong tap for mutagen raises what the tap itself is worth, but not its share of the income.
    bool keepsShare = currency == SCI && GameScene::IsEventScene();
    BigNumber value = keepsShare ? ValueOf(currency) + BaseValue(currency) * (scale - 1) : ValueOf(currency) * scale;
    paid.amount.SetField(SlotOf(currency), ShootingStarController::isClickBoosted ? value * SHOOTING_STAR : value);
    Calculator::GivePayment(paid.amount);
    if (GameScene::IsBeyond()) "stat_stardust_tap"_item->ModifyOwned(paid.amount.a);
    EconomyLoop::instance().CountTap(paid.amount);
    ++TapCount;
    return paid;
}

}   // namespace game
