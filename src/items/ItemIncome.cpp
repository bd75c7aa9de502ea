#include "items/ItemIncome.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Log.h"
#include "items/BarRules.h"
#include "items/ItemCaches.h"
#include "items/ItemLiterals.h"

#include <numbers>

namespace game {

using enum EffectMetaType;
using enum MetaTag;

namespace {

// The factor by which a rank of the Beyond raises payouts.
constexpr float RankPayoutBasePower = 3;

}   // namespace

// --- Generators

BigNumber FactorOfAllGenerators() {
    BigNumber factor = *Constants::DEBUG_TIME_SCALE * *Constants::PRODUCTION_RATE;
    return GameScene::IsEventScene()
               ? factor * Calculator::CalculateBadgeBonus() * Calculator::CalculateEnhancementEffect(0)
               : factor;
}

void ForEachGameSpeed(const std::function<void(const ItemInfo& source, double factor)>& call) {
    auto callFor = [&](const std::vector<ItemEffect>& effects, auto counts) {
        for (auto [item, effect] : effects) {
            if (!item->OwnsAnyAmountOf() || !counts(*effect)) continue;
            bool grows = !GameScene::IsEventScene() && item->StackSize() > 0;
            call(*item, effect->production * (grows ? item->OwnedInt() : 1) + 1);
        }
    };
    constexpr const char* GAME_SPEED = "effect_game_speed"_id;
    callFor(ItemInfoCacher::GetEffectsOn(GAME_SPEED), [](const Effect&) { return true; });
    if (GameScene::IsEventScene())
        callFor(ItemInfoCacher::GetEffects(SIMULATION_SPEED),
                [](const Effect& effect) { return effect.id != GAME_SPEED; });
}

Cry ItemInfo::incomeRate() const {
    if (std::exchange(caches->incomeFrom, Calculator::IncomeVersion()) == Calculator::IncomeVersion())
        return caches->incomeRate;
    if (nodeType == NodeType::PROGRESS_BAR) return caches->incomeRate = {};

    BigNumber multiplier = incomeMultiplier() * GetRealityEngineMult();
    caches->incomeMultiplier = multiplier;
    caches->incomeRate = baseIncomeRate * (bigOwned * FactorOfAllGenerators() * multiplier);
    caches->incomeRate.CheckMin(0);
    return caches->incomeRate;
}

Cry ItemInfo::incomeIncreaseFromPurchase(int buy) const {
    if (nodeType == NodeType::PROGRESS_BAR) return ProgressBarPaymentIncomeRate(buy);
    Cry now = incomeRate();
    return baseIncomeRate * ((bigOwned + buy) * caches->incomeMultiplier * FactorOfAllGenerators()) - now;
}

Cry ItemInfo::incomeIncreaseBackground(int buy) const { return baseIncomeRate * (caches->incomeMultiplier * buy); }

BigNumber ItemInfo::GetRealityEngineMult() const {
    if (!GameScene::IsMainSim()) return 1;
    UpgradeStatsManager& stats = upgradeStats();
    if (baseIncomeRate.a > 0) {
        BigNumber multiplier = stats[Stat::entropyMultiplier] * stats[Stat::SimulationSpeed];
        if (ContainsMetaTag(PRIMORDIAL_SOUP)) return multiplier * stats[Stat::primordialSoupMultiplier];
        if (ContainsMetaTag(OCEAN_GARDEN)) return multiplier * stats[Stat::oceanMultiplier];
        if (ContainsMetaTag(LAND_GARDEN)) return multiplier * stats[Stat::landMultiplier];
        return multiplier;
    }
    if (baseIncomeRate.b > 0) {
        BigNumber multiplier = stats[Stat::ideaMultiplier] * stats[Stat::SimulationSpeed];
        if (ContainsMetaTag(CIV_GARDEN)) multiplier *= stats[Stat::ancientMultiplier];
        if (ContainsMetaTag(MODERN_GARDEN)) multiplier *= stats[Stat::modernMultiplier];
        if (ContainsMetaTag(FUTURE_GARDEN)) multiplier *= stats[Stat::futureMultiplier];
        return multiplier;
    }
    return 1;
}

BigNumber FactorOfEffect(const ItemInfo& source, const Effect& effect) {
    if (source.category != CategoryType::ASCENSION) return effect.production + 1;
    if (source.type == "a_human_boost_1"_id)
        return upgradeStats().GetMultiplierValue(Stat::entropyMultiplier, source, effect);
    return Pow(BigNumber(effect.production), source.BigOwned());
}

BigNumber ItemInfo::incomeMultiplier() const {
    if (nodeType == NodeType::PROGRESS_BAR) return BarRules::Running().speed(*this);
    if (!IsGenerator()) return 1;

    BigNumber multiplier = 1;
    for (auto [source, effect] : ItemInfoCacher::GetEffectsOn(type)) {
        if (source->OwnsAnyAmountOf()) multiplier *= FactorOfEffect(*source, *effect);
    }
    return multiplier;
}

// --- Progress bars: payout

double ItemInfo::PayoutMultiplier(bool showDebug) const {
    BarRules::Payout payout = BarRules::Running().payout(*this);
    if (showDebug) {
        engine::LogError("{}: {}*{}*{}*{}*{}*{}={}", type, payout.common, payout.epic, payout.prestige, payout.rare,
                         payout.trophies, payout.rank, payout.Product());
    }
    return payout.Product();
}

// Trophies with a curve favour the middle of the order, and fall off to both sides.
double ItemInfo::CalcPayoutCurved(const Effect& effect) const {
    double distance = customSortOrder / 83 - 0.5f;
    double height = std::nearbyint(std::exp(-distance * distance / 0.02) * 100) / 100;
    return effect.production * height + 1;
}

// The more a bar pays, the less a scaled trophy multiplies it.
double ItemInfo::CalcPayoutScaled(const Effect& effect) const {
    return std::pow(10, effect.production / (1 + double(baseIncomeRate.a.Exponent()) * 0.005 * std::numbers::ln10));
}

const BeyondCards& ItemInfo::Cards() const {
    if (caches->cardsFrom != RegistryVersion()) {
        caches->cards = BeyondCards::Of(*this);
        caches->cardsFrom = RegistryVersion();
    }
    return caches->cards;
}

static double FactorOfAllBars() {
    return Calculator::CalculateBadgeBonus() * Calculator::CalculateEnhancementEffect(0);
}

Cry ItemInfo::ProgressBarCompletePaymentForAmount(double amount) const {
    return baseIncomeRate * (BigNumber(amount) * PayoutMultiplier() * FactorOfAllBars());
}

Cry ItemInfo::ProgressBarCompletePayment() {
    return output = baseIncomeRate * (bigOwned * PayoutMultiplier() * FactorOfAllBars());
}

Cry ItemInfo::ProgressBarPaymentIncomeRate(double buyOrder) const {
    Cry payment = ProgressBarCompletePaymentForAmount(buyOrder);
    BigNumber speed = CalAndReadIncomeMultiplier() * CalEpicSpeedMultiplier() * CalRareSpeedMultipler();
    // A slow bar is shown by its cycle, a fast one by the second.
    if (CycleSeconds() > speed) return payment;
    if (CycleSeconds() != 0) return payment * (speed / CycleSeconds());
    engine::LogError("div by 0 avoided?: {}", (payment * speed).ToString());
    return payment * speed;
}

// --- Progress bars: speed

BigNumber ItemInfo::CalAndReadIncomeMultiplier() const { return caches->incomeMultiplier = incomeMultiplier(); }

float ItemInfo::CalEpicSpeedMultiplier() const {
    bool isBar = nodeType == NodeType::PROGRESS_BAR;
    return caches->epicSpeedMultiplier = isBar ? BarRules::Running().epicSpeed(*this) : 1;
}

float ItemInfo::CalRareSpeedMultipler() const {
    return caches->rareSpeedMultiplier = BarRules::Running().rareSpeed(*this);
}

void ReadSpeed(const ItemInfo& bar) {
    bar.CalAndReadIncomeMultiplier();
    bar.CalEpicSpeedMultiplier();
    bar.CalRareSpeedMultipler();
}

BigNumber ItemInfo::GetClock() const {
    BigNumber clock = CycleSeconds();
    if (caches->incomeMultiplier > 0) clock /= caches->incomeMultiplier;
    if (caches->epicSpeedMultiplier > 0) clock /= caches->epicSpeedMultiplier;
    if (caches->rareSpeedMultiplier > 0) clock /= caches->rareSpeedMultiplier;
    return clock;
}

// --- Levels of progress bars

int ItemInfo::GetCurrentLevel() const {
    if (RunningTraits().bars.haveRanks) return currentLevelReached;
    return int(std::ranges::find(hasCollected, 0) - hasCollected.begin());
}

int ItemInfo::GetBarLevelIndex() const {
    if (RunningTraits().bars.haveRanks) return currentLevelReached;
    int index = int(std::ranges::count_if(levels, [&](int level) { return owned() > level; }));
    return std::clamp(index, 0, std::max(int(levels.size()) - 1, 0));
}

int ItemInfo::GetScienceStartIndex() const {
    if (RunningTraits().bars.haveRanks) return currentLevelReached;
    return int(std::ranges::count_if(levels, [&](int level) { return owned() >= level; }));
}

int ItemInfo::GetReducedCountRange(int levelIndex) const { return levelIndex < 1 ? 0 : levels[levelIndex - 1]; }

double ItemInfo::BarSpanRange() const {
    int index = GetBarLevelIndex();
    return index < int(levels.size()) ? levels[index] - GetReducedCountRange(index) : 0;
}

double ItemInfo::OwnedInRange() const {
    int index = std::min(GetBarLevelIndex(), int(levels.size()) - 1);
    // From the last level on, the bar stays full.
    return std::min(owned() - GetReducedCountRange(index), BarSpanRange());
}

float ItemInfo::GetRankPayoutMultiplier(int rankOffset) const {
    return std::pow(RankPayoutBasePower, float(currentLevelReached + rankOffset));
}

bool Req::IsRankMet() const { return need <= ItemInfo::FindItem(id).GetCurrentLevel(); }

const BigNumber& ItemInfo::readIncomeMultiplier() const { return caches->incomeMultiplier; }
const Cry& ItemInfo::readIncomeRate() const { return caches->incomeRate; }
float ItemInfo::readEpicSpeedMultiplier() const { return caches->epicSpeedMultiplier; }
float ItemInfo::readRareSpeedMultipler() const { return caches->rareSpeedMultiplier; }

}   // namespace game
