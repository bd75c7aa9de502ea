/*
 * Turns the saved counts into levels, tiers and durations, without state of its own. Promotion
 * counts are limited as they are read, while the arithmetic also accepts counts beyond the tiers
 * and stays finite.
 */
#include "items/ItemInfo.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "save/SaveSystem.h"

using namespace engine;

namespace game {

using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;

// Count 2 gives 2 * 10 + 10 = 30, and a negative count gives 10. The product is made in 64 bits,
// so that a huge count ends at the largest int instead of overflowing.
int Manager::GetMaximumLevelForPromotion(int promotionCount) {
    int64_t levels = int64_t(std::max(promotionCount, 0)) * LevelsAddedPerPromotion + InitialMaximumLevel;
    return int(std::min<int64_t>(levels, std::numeric_limits<int>::max()));
}

// A count of 50 is taken as 9, the last tier, which gives 100.
int Manager::GetMaximumLevelForUnit(int promotionCount) {
    return GetMaximumLevelForPromotion(GetEffectivePromotionCount(promotionCount));
}

std::string Manager::GetPromotionStateKey(Unit unit) {
    const auto* definition = Definitions::TryGet(unit);
    return definition ? definition->PromotionStateKey : fmt::format("horizon_promotion_{}", int(unit));
}

int Manager::GetPromotionCount(Unit unit) {
    const auto* definition = Definitions::TryGet(unit);
    const int32_t* stored = definition ? SaveSystem::statesDictionary().Find(definition->PromotionStateKey) : nullptr;
    return stored ? GetEffectivePromotionCount(*stored) : 0;
}

ItemInfo* Manager::GetItemInfo(Unit unit) {
    const auto* definition = Definitions::TryGet(unit);
    return definition ? ItemInfo::FindItemOrNull(definition->ItemId) : nullptr;
}

int Manager::GetCompletedResearchCount(Unit unit) {
    const ItemInfo* item = GetItemInfo(unit);
    return item && item->OwnsAnyAmountOf() ? item->OwnedInt() : 0;
}

// Sums the owned counts themselves, not limited by each tier's maximum.
int Manager::TotalCompletedUpgrades() {
    int total = 0;
    for (const auto& definition : Definitions::All()) total += GetCompletedResearchCount(definition.UnitType);
    return total;
}

int Manager::GetLevel(Unit unit) {
    return Definitions::GetLevelFromCompletedResearch(GetCompletedResearchCount(unit), GetMaximumLevel(unit));
}

double Manager::GetCurrentMultiplier(Unit unit) { return Definitions::GetCurrentEffectiveMultiplier(unit); }

// Doubles with each promotion, so 3 gives 8. From 1024 on the power is infinite and the largest
// finite double takes its place.
double Manager::GetPromotionResearchSpeedMultiplier(int promotionCount) {
    return std::min(std::exp2(std::max(promotionCount, 0)), std::numeric_limits<double>::max());
}

double Manager::CombineResearchSpeedMultipliers(double speed, int promotionCount) {
    // Two finite factors can still overflow together, hence a second limit.
    return std::min(Definitions::NormalizeMultiplier(speed) * GetPromotionResearchSpeedMultiplier(promotionCount),
                    std::numeric_limits<double>::max());
}

Duration Manager::GetEffectiveResearchDuration(double work, double speed) {
    constexpr double SHORTEST = 0.001;
    double seconds = work / Definitions::NormalizeMultiplier(speed);
    // Work of zero or less still takes a millisecond. The comparison is written so that NaN, too,
    // ends at the shortest time.
    return Duration::Seconds(seconds > SHORTEST ? seconds : SHORTEST);
}

Duration Manager::GetPromotionAdjustedResearchDuration(double work, double speed, int promotionCount) {
    return GetEffectiveResearchDuration(work, CombineResearchSpeedMultipliers(speed, promotionCount));
}

}   // namespace game
