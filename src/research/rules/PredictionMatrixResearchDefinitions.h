#pragma once

#include "engine/base/Time.h"

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;

// Saves hold these numbers.
enum class PredictionMatrixUnitType : int {
    Entropy = 0,
    Ideas = 1,
    SimSpeed = 2,
    Metabit = 9,
    Knowledge = 10,
    ResearchSpeed = 11,
    TotalEffects = 12,
    CompilerOutput = 13,
    EntropyAndMetabits = 14,   // this unit and the next have no definition
    IdeasAndKnowledge = 15,
    EntropyMetabitChambers = 16,
    IdeaKnowledgeChambers = 17,
};

// The duration of research that will never end.
inline constexpr engine::Duration ENDLESS = engine::Duration::Ticks(std::numeric_limits<int64_t>::max());

// One thing that the prediction matrix researches. Its item (content/items/meta/6_research.txt) says what it
// multiplies, is owned once for each level of the present tier, and keeps as its progress the work that is done on the
// next one.
struct PredictionMatrixResearchDefinition {
    enum class Progression {
        OpeningTierThenPowerOfTwo,   // the ceilings of the first tiers climb to 2, and double from there
        PowerOfTwo,                  // the ceilings double from the first tier on
        Linear,                      // a step for each level; tiers multiply the whole
        LinearStepsByTier,           // a step for each level; tiers multiply only the steps
    };

    PredictionMatrixUnitType UnitType{};
    std::string ItemId;
    double BoostPerLevel = 0;   // only for the linear progressions
    double FirstTierMaximumMultiplier = 2;
    double ResearchWorkMultiplier = 1;
    Progression progression = Progression::OpeningTierThenPowerOfTwo;
    bool ApplyBoostAtLevelOne = true;
    bool UsePowerOfTwoResearchTiming = true;
    int ResearchTimingTierOffset = -1;
    std::string PromotionStateKey = "horizon_promotion_" + ItemId;

    double GetMultiplier(int level, int promotionCount) const;
    double GetResearchWorkSeconds(int completedLevels, int maximumLevel) const;   // the work of the next level
    // Multiplies the work of a tier, so that the whole tier takes the hours that it should.
    static double GetPowerOfTwoTimingScale(int maximumLevel, int timingTierOffset);
    static double GetTargetResetRunHours(int promotionCount, int timingTierOffset);
    static double GetTargetRunHours(int milestone);

    std::string_view TitleTerm() const;
    std::string DisplayName() const;
    std::string EffectDescription() const { return DisplayName(); }
    std::string GetPromotedDisplayName(int promotionCount) const;   // "Entropy II"
    std::string TooltipTitle() const;
    std::string TooltipEffect() const;
    const engine::Sprite* GetTooltipIcon() const;

    // --- For tests and tools

    engine::Duration GetResearchDuration(int completedLevels, int maximumLevel = 10) const;
};

// The ten units, and what they multiply with as the save has them now.
class PredictionMatrixResearchDefinitions {
public:
    using Unit = PredictionMatrixUnitType;
    using Definition = PredictionMatrixResearchDefinition;

    static std::span<const Definition> All();
    static const Definition* TryGet(Unit unit);   // null if there is none
    static const Definition* TryGet(std::string_view itemId);
    static const engine::Sprite* MatrixIcon();

    // None for an item that is no unit. The first function leaves the total effects out.
    static std::optional<double> TryGetMultiplier(std::string_view itemId, int completedLevels, int promotionCount);
    static std::optional<double> TryGetMultiplier(std::string_view itemId, int completedLevels);
    static double GetCurrentBaseMultiplier(Unit unit);
    static double GetCurrentEffectiveMultiplier(Unit unit);   // with the total effects
    static double GetCurrentResearchSpeedMultiplier() { return GetCurrentBaseMultiplier(Unit::ResearchSpeed); }

    // The unit "research speed" speeds up all research but that of itself.
    static double GetApplicableResearchSpeedMultiplier(Unit unit, double researchSpeed) {
        return unit == Unit::ResearchSpeed ? 1 : NormalizeMultiplier(researchSpeed);
    }
    static bool IsAffectedByTotalEffects(Unit unit) {
        return unit != Unit::ResearchSpeed && unit != Unit::TotalEffects;
    }
    static double ApplyTotalEffectsMultiplier(Unit unit, double multiplier, double totalEffects) {
        return NormalizeMultiplier(multiplier) *
               (IsAffectedByTotalEffects(unit) ? NormalizeMultiplier(totalEffects) : 1);
    }
    static double NormalizeMultiplier(double multiplier) { return multiplier >= 1 ? multiplier : 1; }
    static int GetLevelFromCompletedResearch(int completed, int maximumLevel) {
        return std::clamp(completed, 0, std::max(maximumLevel, 0));
    }
};

}   // namespace game
