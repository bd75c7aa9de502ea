/*
 * Defines the units of the matrix and works out their multipliers, the work of their levels and
 * their display texts. Levels and promotions come from the research manager, either directly or as
 * arguments for a what-if question. A unit's own multiplier is computed first, and the total
 * effects are applied on top where they count. Growth is exponential, so large results are capped
 * at the largest finite double.
 */
#include "research/rules/PredictionMatrixResearchDefinitions.h"

#include <numeric>

#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemSpriteResolver.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

using enum PredictionMatrixUnitType;
using Definition = PredictionMatrixResearchDefinition;
using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;

namespace {

// Seconds of work for each level: of the first twenty, of the next ten, and of every ten after those.
constexpr std::array InitialRunDurationSeconds = {1.,   1.,   4.,    10.,   15.,   30.,   120.,  180.,  300.,  360.,
                                                  480., 720., 1080., 1800., 2700., 3600., 5400., 7200., 9000., 10199.};
constexpr std::array FirstPromotionBandDurationSeconds = {1800.,  2700.,  3600.,  5400.,  8100.,
                                                          10800., 16200., 21600., 27000., 32400.};
constexpr std::array LaterPromotionBandDurationSeconds = {1200., 1800.,  2400.,  3600.,  5400.,
                                                          7200., 10800., 14400., 18000., 21600.};

constexpr double LARGEST = std::numeric_limits<double>::max();
// Replaces an overflow to infinity, which could turn into NaN in a later division or product.
double Finite(double value) { return std::min(value, LARGEST); }

// The level must not be negative, as it indexes the tables; GetResearchWorkSeconds clamps it.
// Level 30 is in band 1 and takes 2 × 3 × 1200 = 7200 seconds.
double BaseWork(int level) {
    if (level < 20) return InitialRunDurationSeconds[size_t(level)];
    if (level < 30) return FirstPromotionBandDurationSeconds[size_t(level - 20)];
    int band = (level - 20) / 10;
    return Finite(std::exp2(band) * (band + 2) * LaterPromotionBandDurationSeconds[size_t(level % 10)]);
}

// The multiplier at the top of a tier. A first ceiling of 1.125 has a bonus of 0.125, which
// doubles for three promotions: 1.125, 1.25, 1.5, 2, and then 4. For a bonus that doesn't land on
// 2 exactly, such as 0.3, the last opening tier is cut from 2.2 to 2.
double Ceiling(const Definition& unit, int promotions) {
    double first = unit.FirstTierMaximumMultiplier, doubled = std::exp2(promotions);
    if (unit.progression == Definition::Progression::PowerOfTwo || first >= 2) return Finite(first * doubled);
    double bonus = first - 1;
    // Without a bonus the logarithm below has no usable value, so the ceilings just double from 1.
    if (bonus <= 0) return Finite(doubled);
    double openingTiers = std::ceil(std::log2(1 / bonus));
    if (promotions > openingTiers) return Finite(std::exp2(promotions - openingTiers + 1));
    return std::min(2.0, bonus * doubled + 1);
}

// Takes the largest value that fits again and again, so the order must stay descending; the
// entries for nine and four make 14 come out as XIV. A tier below 1 would give an empty text.
std::string TierNumeral(int64_t tier) {
    constexpr std::pair<int, const char*> NUMERALS[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"},
                                                        {90, "XC"},  {50, "L"},   {40, "XL"}, {10, "X"},   {9, "IX"},
                                                        {5, "V"},    {4, "IV"},   {1, "I"}};
    if (tier > 3999) return std::to_string(tier);
    std::string text;
    for (auto [value, numeral] : NUMERALS)
        for (; tier >= value; tier -= value) text += numeral;
    return text;
}

}   // namespace

// -- One unit

double Definition::GetMultiplier(int level, int promotionCount) const {
    // If level one brings no boost, steps are counted from there, and raising the level to at
    // least 1 keeps them from going negative.
    int promotions = std::max(promotionCount, 0), idleLevels = ApplyBoostAtLevelOne ? 0 : 1;
    level = std::max(level, idleLevels);
    double steps = BoostPerLevel * (level - idleLevels), tier = promotions + 1.0;
    // With a step of 0.1, level 5 and promotion 1, this gives 2 × 1.5 = 3, while the next
    // progression gives 2 × 0.5 + 1 = 2.
    if (progression == Progression::Linear) return tier * (steps + 1);
    if (progression == Progression::LinearStepsByTier) return tier * steps + 1;
    int maximum = Manager::GetMaximumLevelForPromotion(promotions);
    double ceiling = Ceiling(*this, promotions);
    // Climbs in a straight line from 1 at level 0 to the ceiling: with a ceiling of 4 and a
    // maximum of 20, level 5 gives 1.75. A new tier therefore starts again at 1. The first branch
    // also avoids a division by a maximum of zero.
    return level >= maximum ? ceiling : Finite(1 + (ceiling - 1) * level / maximum);
}

double Definition::GetResearchWorkSeconds(int completedLevels, int maximumLevel) const {
    int maximum = std::max(maximumLevel, 1);
    double scale =
        UsePowerOfTwoResearchTiming ? GetPowerOfTwoTimingScale(maximum, std::max(ResearchTimingTierOffset, -1)) : 1;
    // The clamp makes a request past the last level return the work of that last level.
    return Finite(BaseWork(std::clamp(completedLevels, 0, maximum - 1)) * scale * ResearchWorkMultiplier);
}

Duration Definition::GetResearchDuration(int completedLevels, int maximumLevel) const {
    return Duration::Seconds(GetResearchWorkSeconds(completedLevels, maximumLevel));
}

// The first ten durations add up to 1021 seconds, which the first shape stretches to an hour. With
// a timing offset of -1 the ratio of hours is 0.25 / 1, so that tier takes 900 seconds before the
// unit's own work multiplier.
double Definition::GetPowerOfTwoTimingScale(int maximumLevel, int timingTierOffset) {
    constexpr double FIRST_TIER = std::accumulate(&InitialRunDurationSeconds[0], &InitialRunDurationSeconds[10], 0.0);
    constexpr std::array SHAPES = {3600 / FIRST_TIER, 4 / 3.0, 2.0};
    int promotions = std::max(maximumLevel / 10 - 1, 0);
    // The formula would divide by zero at one promotion, so the first three shapes come from the
    // table.
    double shape = promotions < 3 ? SHAPES[size_t(promotions)] : std::exp2(promotions - 1) / (promotions - 1);
    double hours = GetTargetResetRunHours(promotions, timingTierOffset);
    // Once the target is capped, the divisor may be capped too and their ratio would fall back to
    // 1, so the cap is passed on instead.
    return hours == LARGEST ? LARGEST : Finite(shape * (hours / GetTargetResetRunHours(promotions, 0)));
}

double Definition::GetTargetResetRunHours(int promotionCount, int timingTierOffset) {
    return GetTargetRunHours(timingTierOffset + std::max(promotionCount, 0));
}

// Milestones below 0 give a quarter of an hour, then follow 1, 8, 24 and 48 hours, doubling from
// there.
double Definition::GetTargetRunHours(int milestone) {
    if (milestone >= 2) return Finite(24 * std::exp2(milestone - 2));
    return milestone == 1 ? 8 : milestone == 0 ? 1 : 0.25;
}

std::string_view Definition::TitleTerm() const {
    const std::string* linked = ItemDefs::LinkedItemTitleTerms().Find(ItemId);
    return linked ? *linked : ItemId;
}

std::string Definition::DisplayName() const {
    return LocalizedCase::CapitalizeFirstLocalized(LocalizedUiText::Get(TitleTerm()));
}

std::string Definition::GetPromotedDisplayName(int promotionCount) const {
    // Widened before adding one, so the largest int doesn't overflow.
    return fmt::format("{} {}", DisplayName(), TierNumeral(int64_t(std::max(promotionCount, 0)) + 1));
}

std::string Definition::TooltipTitle() const { return GetPromotedDisplayName(Manager::GetPromotionCount(UnitType)); }

std::string Definition::TooltipEffect() const {
    // Shows the unit's own multiplier, without the total effects.
    return FormatText("{0} ×{1:0.###}", EffectDescription(), Definitions::GetCurrentBaseMultiplier(UnitType));
}

const Sprite* Definition::GetTooltipIcon() const {
    return Definitions::IsAffectedByTotalEffects(UnitType) ? ItemInfo::FindItem(ItemId).icon()
                                                           : Definitions::MatrixIcon();
}

// -- All units

std::span<const Definition> Definitions::All() {
    // The step of a level, the first ceiling, and how many times as long as entropy it takes.
    static const Definition UNITS[] = {
        {Entropy, "horizon_entropy"_id, 0.1, 2, 1},
        {Ideas, "horizon_ideas"_id, 0.1, 2, 1},
        {SimSpeed, "horizon_sim_speed"_id, 0.1, 2, 24},
        {Metabit, "horizon_metabit"_id, 0.1, 2, 2},
        {Knowledge, "horizon_knowledge"_id, 0.1, 2, 2},
        {ResearchSpeed, "horizon_research_speed"_id, 0.125, 1.125, 120},
        {TotalEffects, "horizon_total_effects"_id, 0.125, 1.125, 120},
        {CompilerOutput, "horizon_compiler_output"_id, 0.1, 1.25, 24},
        {EntropyMetabitChambers, "horizon_evolutionary_traits"_id, 0.125, 1.125, 6},
        {IdeaKnowledgeChambers, "horizon_technology"_id, 0.125, 1.125, 6},
    };
    // The table is static and constant, so pointers from TryGet stay valid while the program runs.
    // Its rows set only the first five fields; progression and timing offset keep their defaults.
    return UNITS;
}

const Definition* Definitions::TryGet(Unit unit) {
    auto found = std::ranges::find(All(), unit, &Definition::UnitType);
    return found == All().end() ? nullptr : &*found;
}

const Definition* Definitions::TryGet(std::string_view itemId) {
    auto found = std::ranges::find(All(), itemId, &Definition::ItemId);
    return found == All().end() ? nullptr : &*found;
}

const Sprite* Definitions::MatrixIcon() {
    static const Sprite* const icon =
        ItemSpriteResolver::Resolve(ItemSpriteReference::RealityEngine("prediction_matrix"));
    return icon;
}

std::optional<double> Definitions::TryGetMultiplier(std::string_view itemId, int completedLevels, int promotionCount) {
    const Definition* unit = TryGet(itemId);
    if (!unit) return {};
    return unit->GetMultiplier(completedLevels, Manager::GetEffectivePromotionCount(promotionCount));
}

std::optional<double> Definitions::TryGetMultiplier(std::string_view itemId, int completedLevels) {
    const Definition* unit = TryGet(itemId);
    if (!unit) return {};
    double own = unit->GetMultiplier(completedLevels, Manager::GetPromotionCount(unit->UnitType));
    // Combines the level asked about with the present promotion and the present total effects. The
    // total effects unit is exempt, so it doesn't multiply itself.
    return ApplyTotalEffectsMultiplier(unit->UnitType, own, GetCurrentBaseMultiplier(TotalEffects));
}

double Definitions::GetCurrentBaseMultiplier(Unit unit) {
    const Definition* definition = TryGet(unit);
    return definition ? definition->GetMultiplier(Manager::GetLevel(unit), Manager::GetPromotionCount(unit)) : 1;
}

double Definitions::GetCurrentEffectiveMultiplier(Unit unit) {
    // Without this check a unit that has no definition would still receive the total effects.
    if (!TryGet(unit)) return 1;
    return ApplyTotalEffectsMultiplier(unit, GetCurrentBaseMultiplier(unit), GetCurrentBaseMultiplier(TotalEffects));
}

}   // namespace game
