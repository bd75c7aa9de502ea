#pragma once

#include "economy/RealityEngineAdvice.h"

namespace engine {
class DataFile;
}

namespace game {

// What a condition asks of an upgrade of the reality engine. Conditions about an effect look at the upgrade's first
// one.
enum class RuleMatchType : int {
    ItemId,
    EffectType,
    EffectId,
    OverStackLimit,
    AtOrUnderStackLimit,
    TimeBased,
    MinProduction,
    NegligibleCost,
    Always,
    ItemIdContains,
    ItemIdNotContains,
    BestGarden,
    Unowned,
};

struct SemCondition {
    RuleMatchType matchType = RuleMatchType::ItemId;
    std::string stringValue{};
    EffectMetaType effectType = EffectMetaType::STANDARD;
    float floatValue = 0;
};

// A group holds when all of its conditions do; one without conditions never holds.
using SemConditionGroup = std::vector<SemCondition>;

// A rule holds when one of its groups does.
struct SemPriorityRule {
    std::string ruleName;
    std::vector<SemConditionGroup> groups;
};

// Which upgrades the semblance prefers: a list of rules, the most important first.
class SemblencePriorityConfig {
public:
    int defaultPriority = 5;       // the priority of an upgrade that no rule matches
    int stackPriorityLimit = 10;   // the most of one upgrade for AtOrUnderStackLimit
    int negligibleOomsDifference = 3;
    float gardenLevelsWeight = 1, gardenIncomeWeight = 1;

    const std::vector<SemPriorityRule>& Rules() const { return rules; }
    void SetRules(std::vector<SemPriorityRule> newRules);

    // The first rule has the highest priority, the number of rules plus 1; each further rule has one less.
    int PriorityOfRule(size_t index) const;
    int ResolvePriority(const PriorityContext& context) const;
    bool MatchesCondition(const SemCondition& condition, const PriorityContext& context) const;
    // Whether the condition's answer for an upgrade can change during the game.
    static bool IsRuntimeCondition(RuleMatchType type);

    // An advisor that chooses by these rules. It keeps a reference to this object.
    RealityEngineAdvisor Advisor() const;

private:
    const std::vector<size_t>& CandidatesFor(const PriorityContext& context) const;

    std::vector<SemPriorityRule> rules;
    mutable std::map<std::string, std::vector<size_t>, std::less<>> candidateCache;   // rules by the upgrade's id
};

// content/economy/suggestions.txt: the rules, and the order in which a converted save buys its first upgrades.
struct SemblenceCalcOrder {
    static const SemblenceCalcOrder& Loaded();
    static SemblenceCalcOrder Read(const engine::DataFile& file);

    std::vector<std::string> ascensionList;
    SemblencePriorityConfig config;
};

}   // namespace game
