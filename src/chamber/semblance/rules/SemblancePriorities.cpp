#include "chamber/semblance/rules/SemblancePriorities.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

using enum RuleMatchType;

void SemblencePriorityConfig::SetRules(std::vector<SemPriorityRule> newRules) {
    rules = std::move(newRules);
    candidateCache.clear();
}

int SemblencePriorityConfig::PriorityOfRule(size_t index) const {
    int first = int(rules.size()) + 1, priority = first - int(index);
    return first >= defaultPriority && priority <= defaultPriority ? priority - 1 : priority;
}

bool SemblencePriorityConfig::IsRuntimeCondition(RuleMatchType type) {
    return type == OverStackLimit || type == AtOrUnderStackLimit || type == NegligibleCost || type == BestGarden ||
           type == Unowned;
}

bool SemblencePriorityConfig::MatchesCondition(const SemCondition& condition, const PriorityContext& context) const {
    switch (condition.matchType) {
        case ItemId: return context.itemId == condition.stringValue;
        case EffectType: return context.hasEffect && context.effectType == condition.effectType;
        case EffectId: return context.hasEffect && context.effectId == condition.stringValue;
        case OverStackLimit: return context.owned > stackPriorityLimit;
        case AtOrUnderStackLimit: return context.owned <= stackPriorityLimit;
        case TimeBased: return context.isTimeBased;
        case MinProduction: return context.hasEffect && float(context.production) >= condition.floatValue;
        case NegligibleCost: return context.oomsDiff >= negligibleOomsDifference;
        case Always: return true;
        case ItemIdContains: return context.itemId.find(condition.stringValue) != std::string_view::npos;
        case ItemIdNotContains: return context.itemId.find(condition.stringValue) == std::string_view::npos;
        case BestGarden: return context.gardenRank >= 1 && float(context.gardenRank) <= condition.floatValue;
        case Unowned: return context.owned < 1;
    }
    return false;
}

static bool Holds(const SemPriorityRule& rule, const auto& isTrue) {
    return std::ranges::any_of(rule.groups, [&](const SemConditionGroup& group) {
        return !group.empty() && std::ranges::all_of(group, isTrue);
    });
}

// The rules that can ever hold for this upgrade.
const std::vector<size_t>& SemblencePriorityConfig::CandidatesFor(const PriorityContext& context) const {
    if (auto known = candidateCache.find(context.itemId); known != candidateCache.end()) return known->second;
    auto couldMatch = [&](const SemCondition& condition) {
        return IsRuntimeCondition(condition.matchType) || MatchesCondition(condition, context);
    };
    std::vector<size_t>& candidates = candidateCache[std::string(context.itemId)];
    for (size_t i = 0; i < rules.size(); ++i)
        if (Holds(rules[i], couldMatch)) candidates.push_back(i);
    return candidates;
}

int SemblencePriorityConfig::ResolvePriority(const PriorityContext& context) const {
    auto matches = [&](const SemCondition& condition) { return MatchesCondition(condition, context); };
    for (size_t index : CandidatesFor(context))
        if (Holds(rules[index], matches)) return PriorityOfRule(index);
    return defaultPriority;
}

RealityEngineAdvisor SemblencePriorityConfig::Advisor() const {
    RealityEngineAdvisor advisor;
    advisor.priority = [this](const PriorityContext& context) { return ResolvePriority(context); };
    advisor.gardenLevelsWeight = gardenLevelsWeight;
    advisor.gardenIncomeWeight = gardenIncomeWeight;
    return advisor;
}

// --- The file

// "when Unowned MinProduction 1 EffectType entropy_mult"
static SemConditionGroup ReadGroup(const DataNode& line) {
    SemConditionGroup group;
    for (size_t word = 1; line.Has(word); ++word) {
        std::optional type = MemberNamed<RuleMatchType>(line.Word(word));
        if (!type) {
            line.Report(fmt::format("\"{}\" is no condition; the line never holds", line.Word(word)));
            return {};
        }
        SemCondition& condition = group.emplace_back(SemCondition{.matchType = *type});
        if (type == MinProduction || type == BestGarden) {
            condition.floatValue = float(line.Number(++word));
        } else if (type == EffectType) {
            std::optional effect = MemberNamed<EffectMetaType>(line.Word(++word));
            if (!effect) line.Report(fmt::format("\"{}\" is no kind of effect", line.Word(word)));
            condition.effectType = effect.value_or(EffectMetaType::STANDARD);
        } else if (type == ItemId || type == EffectId || type == ItemIdContains || type == ItemIdNotContains) {
            condition.stringValue = line.Word(++word);
        }
    }
    return group;
}

SemblenceCalcOrder SemblenceCalcOrder::Read(const DataFile& file) {
    SemblenceCalcOrder order;
    SemblencePriorityConfig& config = order.config;
    std::vector<SemPriorityRule> rules;
    for (const DataNode& line : file) {
        const std::string& key = line.Key();
        if (key == "rule") {
            SemPriorityRule& rule = rules.emplace_back(SemPriorityRule{line.Word(1), {}});
            for (const DataNode& when : line.Children()) rule.groups.push_back(ReadGroup(when));
        } else if (key == "order") {
            for (const DataNode& id : line.Children()) order.ascensionList.push_back(id.Key());
        } else if (key == "default") {
            config.defaultPriority = line.Int(1);
        } else if (key == "many") {
            config.stackPriorityLimit = line.Int(1);
        } else if (key == "negligible") {
            config.negligibleOomsDifference = line.Int(1);
        } else if (key == "gardens") {
            config.gardenLevelsWeight = float(line.Number(1));
            config.gardenIncomeWeight = float(line.Number(2));
        } else {
            line.Report("this line means nothing here");
        }
    }
    config.SetRules(std::move(rules));
    return order;
}

const SemblenceCalcOrder& SemblenceCalcOrder::Loaded() {
    static const SemblenceCalcOrder order = Read(DataFile::Load(ContentFolder() / "economy/suggestions.txt"));
    return order;
}

}   // namespace game
