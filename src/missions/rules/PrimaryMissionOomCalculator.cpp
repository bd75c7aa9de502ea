/*
 * Rates a mission by the power of ten of what it costs or asks for, and calls it hard when that
 * lies far above the mission before it on the same track. TryGetMissionOom picks the way to rate:
 * a group of generators, the price of a node, the node behind a glitch, or an amount of currency.
 * Analyze then walks the missions in order, so their order decides the result. Exponents are kept
 * in their own currency and shifted to a common scale only for comparison.
 */
#include "missions/rules/PrimaryMissionOomCalculator.h"

#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemTiles.h"
#include "missions/rules/Mission.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"

namespace game {

namespace {

using Oom = PrimaryMissionOomCalculator;
using Rating = std::optional<Oom::OomValue>;
using MissionsV2::TreeType;
using enum Cry::FieldSelector;
using enum Oom::OomSource;

constexpr double TAP_OFFSET = 3;   // currency won by taps counts like a thousand times as much income
// One idea weighs as much as 10^15 entropy, so 10^10 ideas compare as 25. The other currencies are
// put far above both.
constexpr double IDEAS_OFFSET = 15, OTHER_CURRENCY_OFFSET = 5000;
constexpr double INFINITE = std::numeric_limits<double>::infinity();

// The price of the last unit that is asked for; nothing for what isn't bought.
Cry CostOf(const ItemInfo& node, double amount) {
    using enum CategoryType;
    // These have a single price, so the amount plays no part.
    if (node.category == RESEARCH || node.category == RESEARCH_TECH || node.category == TROPHY ||
        node.category == GLITCH)
        return node.baseCost;
    if (!PrimaryMissionGeneratorCounter::IsPrimaryGenerator(node) || !(amount > 0 && amount < INFINITE)) return {};
    constexpr double MOST = std::numeric_limits<int>::max();
    // The first unit costs the base price, hence the minus one. With a base of 100 and a
    // multiplier of 1.15, an amount of 2.5 is rounded up to 3 units, and the third costs 100 *
    // 1.15^2 = 132.25.
    return node.baseCost * Pow(BigNumber(node.multiplier), std::min(std::ceil(amount), MOST) - 1);
}

Rating RateCost(const Cry& cost, TreeType track, Oom::OomSource source) {
    Cry::FieldSelector field = track == TreeType::ZEZ ? A : B;
    // The track's own currency is preferred where a price has several. A price without it is rated
    // in the currency it does have, so a node on the entropy track may be rated in ideas.
    if (cost.GetField(field).IsZero()) field = Cry::SelectSingle(cost).field;
    if (field == Invalid) return {};
    return Oom::OomValue{Log10(cost.GetField(field)), field, source};
}

Rating RateStatistic(const Oom::MissionInput& input) {
    // Written as a negation so that NaN is turned away along with zero and less.
    if (!(input.Amount > 0)) return {};
    double exponent = std::log10(input.Amount);
    if (input.Key == "stat_entropy"_id || input.Key == "stat_entropy_this_sim"_id)
        return Oom::OomValue{exponent, A, StatAmount};
    if (input.Key == "stat_idea_this_sim"_id) return Oom::OomValue{exponent, B, StatAmount};
    if (input.Key == "stat_entropy_tap"_id) return Oom::OomValue{exponent + TAP_OFFSET, A, StatAmount};
    if (input.Key == "stat_idea_tap"_id) return Oom::OomValue{exponent + TAP_OFFSET, B, StatAmount};
    return {};
}

// A glitch counts like the price of the node that it opens.
Rating RateGlitch(const Oom::MissionInput& input) {
    Rating found;
    for (const auto& [id, glitch] : ItemDefs::LinkedGlitchNodes()) {
        if (glitch != input.Key || IsNeverPlaced(id)) continue;
        Rating rating = RateCost(CostOf(ItemInfo::FindItem(id), 1), input.TreeType, DecodeUnlock);
        // Two priced nodes behind one glitch leave no single answer, so it gets no rating. Nodes
        // without a price don't stand in the way.
        if (rating && found) return {};
        if (rating) found = rating;
    }
    return found;
}

// The exponents of a generator's prices, on the scale of entropy.
struct GeneratorPriceCurve {
    // First is the exponent of the first unit's price and Step what each further unit adds, so
    // unit n lies at First + Step * (n - 1).
    double First, Step;

    double UnitsUpTo(double exponent) const {
        // With First 2 and Step 0.5, an exponent of 3.2 pays for the units at 2, 2.5 and 3, which
        // is 3. If the price never grows, there is no limit once the first unit is within reach.
        return exponent < First ? 0 : Step == 0 ? INFINITE : std::floor((exponent - First) / Step) + 1;
    }
    double PriceNearest(double exponent) const {
        return Step == 0 ? First : First + Step * std::max(0.0, std::nearbyint((exponent - First) / Step));
    }
};

// What the last of so many units costs, when the cheapest is always bought first.
double ExponentOfUnit(const std::vector<GeneratorPriceCurve>& curves, double count) {
    double low = INFINITE, high = INFINITE;
    for (const GeneratorPriceCurve& curve : curves) {
        low = std::min(low, curve.First);
        // The curve that reaches the count soonest on its own gives an upper bound, since the
        // others can only add units. The search below keeps `high` where there are enough units
        // and moves `low` up where there are too few.
        high = std::min(high, curve.First + curve.Step * (count - 1));
    }
    for (int i = 0; i < 100 && high > low; ++i) {
        double middle = low + (high - low) / 2, units = 0;
        for (const GeneratorPriceCurve& curve : curves) units += curve.UnitsUpTo(middle);
        (units >= count ? high : low) = middle;
    }
    // Halving ends close to a price but not exactly on one, so the nearest real price is taken.
    // For curves starting at 0 and 0.5 with Step 1, the prices run 0, 0.5, 1, and the third unit
    // gives 1. There must be at least one curve.
    auto distance = [&](const GeneratorPriceCurve& curve) { return std::abs(curve.PriceNearest(high) - high); };
    return std::ranges::min(curves, {}, distance).PriceNearest(high);
}

Rating RateGenerators(const Oom::MissionInput& input) {
    std::vector<GeneratorPriceCurve> curves;
    bool costsEntropy = false, costsIdeas = false;
    for (const ItemInfo* node : PrimaryMissionGeneratorCounter::Matches(input.Key)) {
        const Cry& cost = node->baseCost;
        if (IsNeverPlaced(node->type) || !(cost.a > 0 || cost.b > 0)) continue;
        // One node whose price doesn't grow by a fixed factor leaves the whole group without a
        // rating, as the order of purchase couldn't be worked out.
        if (node->costMode != CostMode::Exponential || !(node->multiplier >= 1 && node->multiplier < INFINITE))
            return {};
        // A unit that costs both currencies is as far away as the dearer of the two: 10^20 entropy
        // and 10^3 ideas give 20 against 18, so 20. The negative infinity drops out, since one of
        // the prices is above zero.
        curves.push_back(
            {std::max(cost.a > 0 ? Log10(cost.a) : -INFINITE, cost.b > 0 ? Log10(cost.b) + IDEAS_OFFSET : -INFINITE),
             std::log10(node->multiplier)});
        costsEntropy |= cost.a > 0;
        costsIdeas |= cost.b > 0;
    }
    if (curves.empty() || !(input.Amount > 0 && input.Amount < INFINITE)) return {};

    // A key without a garden always counts as mixed, and then the track chooses the currency. A
    // garden with a single currency keeps that one on any track.
    bool isMixed = !PrimaryMissionInteractionCatalog::Find(input.Key)->garden || (costsEntropy && costsIdeas);
    bool isInIdeas = isMixed ? input.TreeType != TreeType::ZEZ : !costsEntropy;
    double exponent = ExponentOfUnit(curves, std::ceil(input.Amount));
    if (!(std::abs(exponent) < double(std::numeric_limits<int64_t>::max()))) return {};
    // The curves are on the scale of entropy, so the offset comes off here and ComparableExponent
    // puts it back: 22 becomes 7 in ideas and compares as 22 again.
    return Oom::OomValue{exponent - (isInIdeas ? IDEAS_OFFSET : 0), isInIdeas ? B : A, GeneratorGroup};
}

}   // namespace

Oom::MissionInput Oom::MissionInput::FromMission(const Mission& mission) {
    return {mission.reqItemId.Id(), mission.reqAmount, mission.type == Mission::MissionType::Photo, mission.treeType};
}

Oom::MissionInput Oom::MissionInput::FromObjective(const MissionsV2::Objective& objective, MissionsV2::TreeType track) {
    return {objective.reqItemId.Id(), objective.reqAmount, objective.type == MissionsV2::ObjectiveType::Photo, track};
}

double Oom::OomValue::ComparableExponent() const {
    return Exponent + (CurrencyField == A ? 0 : CurrencyField == B ? IDEAS_OFFSET : OTHER_CURRENCY_OFFSET);
}

const char* Oom::OomValue::CurrencyLabel() const {
    // The field's number is the index, so the labels must keep the order of Cry::FieldSelector.
    constexpr const char* LABELS[] = {"Entropy",    "Ideas",      "Varadodiz", "Metabits",
                                      "Currency E", "Currency F", "Idea Bits", "Sim Circuits"};
    return LABELS[size_t(CurrencyField)];
}

Rating Oom::TryGetMissionOom(const MissionInput& input) {
    if (input.isPhoto) return {};
    // Live counts go first because their key stands for many nodes, whose prices have to be
    // merged. After that a price of the node's own wins, and a glitch is looked through only if it
    // has none.
    if (PrimaryMissionInteractionCatalog::IsLiveCountKey(input.Key)) return RateGenerators(input);
    const ItemInfo& node = ItemInfo::FindItem(input.Key);
    if (Rating rating = RateCost(CostOf(node, input.Amount), input.TreeType, NodeCost)) return rating;
    return node.category == CategoryType::GLITCH ? RateGlitch(input) : RateStatistic(input);
}

Oom::DifficultyLevel Oom::GetDifficultyLevel(double oomGap, double targetExponent, Cry::FieldSelector currencyField) {
    // The exponent is the one in the mission's own currency, not the shifted one. A gap of 4 is
    // hard at 10^50 entropy but normal at 10^130, where 5 are needed.
    bool isVast = targetExponent >= (currencyField == B ? 100 : 120);
    return oomGap >= (isVast ? 5 : 3) ? DifficultyLevel::Hard : DifficultyLevel::Normal;
}

std::vector<Oom::DifficultyLevel> Oom::Analyze(std::span<const MissionInput> missions) {
    std::vector<DifficultyLevel> levels;
    std::map<TreeType, OomValue> lastOfTrack;
    for (const MissionInput& mission : missions) {
        DifficultyLevel& level = levels.emplace_back(DifficultyLevel::Normal);
        Rating rating = TryGetMissionOom(mission);
        // A mission without a rating stays normal and isn't remembered, so the next one is
        // measured against the last that had a rating. Entropy missions at 10, unrated and 14 give
        // a gap of 4, and the third is hard. The first rated mission of a track is normal.
        if (!rating) continue;
        if (auto last = lastOfTrack.find(mission.TreeType); last != lastOfTrack.end()) {
            double gap = rating->ComparableExponent() - last->second.ComparableExponent();
            level = GetDifficultyLevel(gap, rating->Exponent, rating->CurrencyField);
        }
        lastOfTrack[mission.TreeType] = *rating;
    }
    return levels;
}

std::map<const MissionsV2::Mission*, Oom::DifficultyLevel> Oom::AnalyzeUnit(MissionsV2::Unit& unit) {
    std::vector<MissionsV2::Mission*> missions = unit.AllMissions();
    std::vector<MissionInput> inputs;
    for (const MissionsV2::Mission* mission : missions) {
        // Only the first objective is rated. A mission without objectives still gets an entry,
        // because levels and missions are matched by index below.
        inputs.push_back(mission->objectives.empty()
                             ? MissionInput()
                             : MissionInput::FromObjective(mission->objectives.front(), mission->OwnerTrack));
    }
    std::vector<DifficultyLevel> levels = Analyze(inputs);
    std::map<const MissionsV2::Mission*, DifficultyLevel> byMission;
    for (size_t i = 0; i < missions.size(); ++i) byMission[missions[i]] = levels[i];
    return byMission;
}

Oom::DifficultyLevel Oom::GetMissionDifficulty(std::span<const Mission> authoredMissions, const Mission& current) {
    std::vector<MissionInput> inputs;
    for (const Mission& mission : authoredMissions) {
        if (mission.chapterItemID.empty()) continue;
        inputs.push_back(MissionInput::FromMission(mission));
        // The mission is found by its address, so `current` must be an element of the list and not
        // a copy. Later missions can't change its level, so the analysis stops here. If it isn't
        // found, or belongs to no chapter, it counts as normal.
        if (&mission == &current) return Analyze(inputs).back();
    }
    return DifficultyLevel::Normal;
}

}   // namespace game
