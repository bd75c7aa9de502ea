/*
 * Collects what items contribute to each statistic and caches the results. DEFINITIONS says which
 * effects count and how they combine; FindAllSources turns that into lists of items when the
 * registry changes, and Refresh folds these lists into values and details. Both run from Current,
 * which the other readings call first, so after MarkStale the next reading does the work. A factor
 * comes from a room, a time chamber that grows, or an UpgradeRule, in that order.
 */
#include "economy/UpgradeStatsManager.h"

#include "core/GameScene.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/TimeTokens.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "text/LocalizedUiText.h"

namespace game {

using enum EffectMetaType;

namespace {

// How the contributions of items come together.
enum class Fold {
    Multiply,
    Add,
    Subtract,
    Reduce,   // each contribution is rounded to hundredths and taken off 1; the result is never below 0
};

// Items with an effect of one of these kinds, or on this target.
struct Lookup {
    std::vector<EffectMetaType> kinds;
    std::string_view target;

    bool Finds(const Effect& effect) const {
        // An effect without an id would match a lookup that has no target, hence the test for
        // empty.
        return std::ranges::find(kinds, effect.type) != kinds.end() || (!target.empty() && effect.id == target);
    }
};

struct Definition {
    Fold fold;
    double base;
    // An item that several lookups find counts once for each of them.
    std::vector<Lookup> lookups;
    std::string_view rules = "";   // the group of content/economy/upgrades.txt that factors follow
    // For the drip cooldown a strength of 2 means two hours: 2 * 3600 = 7200 s off the base of
    // 86400.
    double unit = 1;               // what an effect's strength is measured in
};

// An hour: free Varadodiz never come more often.
constexpr double LEAST_DRIP_COOLDOWN = 3600;

using enum Fold;
using enum Stat;
const std::map<Stat, Definition> DEFINITIONS = {
    {entropyMultiplier,
     {Multiply,
      1,
      {{{ENTROPY_MULT, ENTROPY_PER_IDEA_LEVEL, ENTROPY_GAIN, ENTROPY_RESEARCH_GAIN, ENTROPY_GENERATOR_GAIN,
         ENTROPY_TIME_GAIN, ENTROPY_CANISTER_GAIN, ENTROPY_IDEA_FLAT_GAIN, ENTROPY_IDEA_GENERATOR_GAIN,
         ENTROPY_CUMULATIVE_IDEAS, ENTROPY_AND_IDEA_MULT, ENTROPY_FLAT_GAIN, ENTROPY_AND_ENTROPY_CANISTER_MULT},
        ""},
       {{}, "effect_entropy_mult"_id}},
      "entropy"}},
    {primordialSoupMultiplier, {Multiply, 1, {{{ENTROPY_SOUP_MULT}, ""}}, "entropy"}},
    {oceanMultiplier, {Multiply, 1, {{{ENTROPY_OCEAN_MULT}, ""}}, "entropy"}},
    {landMultiplier, {Multiply, 1, {{{ENTROPY_LAND_MULT}, ""}}, "entropy"}},

    {ideaMultiplier,
     {Multiply,
      1,
      {{{IDEA_MULT}, ""}, {{ENTROPY_AND_IDEA_MULT}, ""}, {{}, "effect_idea_mult"_id}, {{IDEA_AND_IDEABIT_MULT}, ""}},
      "ideas"}},
    {ancientMultiplier, {Multiply, 1, {{{IDEA_ANCIENT_MULT}, ""}, {{}, "effect_ancient_gain"_id}}, "ideas"}},
    {modernMultiplier, {Multiply, 1, {{{IDEA_MODERN_MULT}, ""}, {{}, "effect_modern_gain"_id}}, "ideas"}},
    {futureMultiplier, {Multiply, 1, {{{IDEA_FUTURE_MULT}, ""}, {{}, "effect_future_gain"_id}}, "ideas"}},
    {Stat::SimulationSpeed, {Multiply, 1, {{{SIMULATION_SPEED}, ""}, {{}, "effect_game_speed"_id}}, "speed"}},

    {EntrobitMultiplier,
     {Multiply,
      1,
      {{{ENTROPY_BITS_MULT}, ""}, {{ENTROPY_AND_ENTROPY_CANISTER_MULT}, ""}, {{ENTROBIT_AND_IDEABIT_MULT}, ""}},
      "compilers"}},
    {IdeabitMultiplier,
     {Multiply,
      1,
      {{{IDEA_BITS_MULT}, ""}, {{IDEA_AND_IDEABIT_MULT}, ""}, {{ENTROBIT_AND_IDEABIT_MULT}, ""}},
      "compilers"}},
    {entropyBitReductionMult, {Reduce, 1, {{{ENTROPY_COMPILER_REDUCTION}, ""}}}},
    {ideaBitReductionMult, {Reduce, 1, {{{IDEA_COMPILER_REDUCTION}, ""}}}},

    {entropyTapFlat, {Add, 0, {{{}, "effect_zez_offer"_id}, {{ENTROPY_TAP_FLAT}, ""}}}},
    {entropyTapPercent, {Add, 0, {{{}, "effect_zez_tap_precent"_id}, {{ENTROPY_TAP_PERCENT_MULT}, ""}}}},
    {entropyTapMultiplier, {Multiply, 1, {{{}, "effect_zez_tap"_id}, {{ENTROPY_TAP_MULT}, ""}}, "taps"}},
    {entropyTapCritical, {Add, 0, {{{ENTROPY_AND_IDEA_TAP_CRIT}, ""}, {{ENTROPY_TAP_CRIT}, ""}}}},
    {ideaTapFlat, {Add, 0, {{{}, "effect_idea_offer"_id}, {{IDEA_TAP_FLAT}, ""}}}},
    {ideaTapPercent, {Add, 0, {{{}, "effect_idea_tap_precent"_id}, {{IDEA_TAP_PERCENT_MULT}, ""}}}},
    {ideaTapMultiplier, {Multiply, 1, {{{}, "effect_idea_tap"_id}, {{IDEA_TAP_MULT}, ""}}, "taps"}},
    {ideaTapCritical, {Add, 0, {{{ENTROPY_AND_IDEA_TAP_CRIT}, ""}, {{IDEA_TAP_CRIT}, ""}}}},

    {FluxTimeMultiplier, {Add, 1, {{{TIME_FLUX_MAX}, ""}}}},
    {IdleEfficiency, {Add, 0.2f, {{{OFFLINE_IDLE_EFFICIENCY}, ""}}}},
    {MaxBoostTime, {Add, 24, {{{MAX_BOOST}, ""}}}},
    {VaradodizDripCapacity, {Add, 1, {{{VARADODIZ_DRIP_CAPACITY}, ""}}}},
    {VaradodizDripCooldown, {Subtract, 86400, {{{VARADODIZ_DRIP_TIME}, ""}}, "", 3600}},
    {TimeChamberMetaBoost, {Add, 1, {{{TIME_CHAMBER_META_BOOST}, ""}}}},
};

// The amount that an item adds to the sum of a statistic.
BigNumber Sum(const ItemInfo& item, const std::vector<const Effect*>& effects, double unit) {
    double sum = 0;
    for (const Effect* effect : effects) sum += effect->production * unit;
    // Grows in proportion to the number owned: a strength of 0.05, owned 4 times, adds 0.2.
    return sum * item.BigOwned();
}

// A factor below 1 harms whoever owns the item: a fault of the tree's data.
void ReportIfItHarms(const ItemInfo& item, BigNumber factor) {
    static engine::Lasting<std::set<std::string>> reported;
    if (factor < 1 && reported->insert(item.type).second)
        engine::LogError("RE BUG: {} IS {} ", item.type, factor.ToString());
}

}   // namespace

std::string UpgradeDetails::Name() const {
    // Research is called like what it strengthens, so here it goes by the name of its matrix.
    bool isResearch = Rooms::Ask(&Room::factor, *item).has_value();
    const std::string& name = isResearch ? LocalizedUiText::Get("t_prediction_matrix") : item->DisplayName();
    return item->BigOwned() > 1 ? fmt::format("{} ({})", name, item->BigOwned().ToString()) : name;
}

UpgradeStatsManager& upgradeStats() {
    static UpgradeStatsManager manager;
    return manager;
}

const UpgradeStatsManager::Result& UpgradeStatsManager::Current(Stat stat) {
    bool isNewRegistry = std::exchange(fromRegistry, ItemInfo::RegistryVersion()) != ItemInfo::RegistryVersion();
    // Sources hold pointers to items and their effects, so they must be found anew before Refresh
    // follows them.
    if (isNewRegistry) FindAllSources();
    bool isReset = ItemInfo::DidCleaningCountChange(cleaningCount);
    if (isNewRegistry || isReset || isStale) Refresh();
    return results[size_t(stat)];
}

void UpgradeStatsManager::MarkStale() {
    isStale = true;
    Calculator::SetRateCache();
}

const Counters& UpgradeStatsManager::variables() {
    // Asked only so that stale counters are recounted before they are handed out; which statistic
    // is named does not matter.
    Current(Stat::SimulationSpeed);
    return counters;
}

void UpgradeStatsManager::FindAllSources() {
    statsOfItem.clear();
    for (auto& [stat, definition] : DEFINITIONS) {
        Result& result = results[size_t(stat)];
        result.sources = FindSources(stat);
        for (const Source& source : result.sources) {
            std::vector<Stat>& stats = statsOfItem[source.item];
            // An item found by several lookups stands in the sources several times in a row. One
            // statistic is handled at a time, so comparing with the last entry is enough to list
            // it once.
            if (stats.empty() || stats.back() != stat) stats.push_back(stat);
        }
    }
}

const Counters* UpgradeStatsManager::CountersFor(Stat stat) const {
    std::string_view rules = DEFINITIONS.at(stat).rules;
    // The pointers lead to members that Refresh overwrites in place, so sources keep seeing the
    // current counts.
    return rules == "entropy" || rules == "speed" ? &entropyCounters : &counters;
}

std::vector<UpgradeStatsManager::Source> UpgradeStatsManager::FindSources(Stat stat) const {
    const Definition& definition = DEFINITIONS.at(stat);
    auto acts = [&](const Effect& effect) {
        return std::ranges::any_of(definition.lookups, [&](const Lookup& lookup) { return lookup.Finds(effect); });
    };
    std::vector<Source> sources;
    for (auto& [id, item] : ItemInfo::items()) {
        Source source{.item = item};
        for (const Effect& effect : item->effects)
            if (acts(effect)) source.effects.push_back(&effect);
        if (source.effects.empty()) continue;
        source.rule = &UpgradeRule::Find(definition.rules, id);
        source.counters = CountersFor(stat);
        source.chamber = TimeChamber::Find(id);
        // Decided here and kept until the registry changes; Refresh does not ask again whether a
        // room supplies the factor.
        source.hasOwnFactor = Rooms::Ask(&Room::factor, *item).has_value();
        // Each copy carries all acting effects, whichever lookup found them. An item with a single
        // factor of 1.5 that two lookups find multiplies the value by 1.5 * 1.5 = 2.25.
        for (const Lookup& lookup : definition.lookups)
            if (std::ranges::any_of(item->effects, [&](const Effect& effect) { return lookup.Finds(effect); }))
                sources.push_back(source);
    }
    return sources;
}

// The doublings of research chips also count for the side on which none was spent.
static bool IsSideOfChips(const ItemInfo& item) { return item.type.starts_with("sim_score_"); }

void UpgradeStatsManager::Refresh() {
    // Cleared first, so that a MarkStale during the recount is kept for the next reading.
    isStale = false;
    counters.Recount();
    entropyCounters = counters.ForEntropy();
    for (auto& [stat, definition] : DEFINITIONS) {
        Result& result = results[size_t(stat)];
        result.value = definition.base;
        result.details.clear();
        const BigNumber neutral = definition.fold == Multiply ? 1 : 0;
        for (const Source& source : result.sources) {
            BigNumber total = neutral;   // as it is shown: the factors of several effects are added up
            if (source.hasOwnFactor || source.item->OwnsAnyAmountOf() || IsSideOfChips(*source.item)) {
                // For Multiply the total shown starts from 0: two effects of 1.5 and 2 multiply
                // the value by 3 and are shown as 3.5.
                total = definition.fold == Multiply ? 0 : Sum(*source.item, source.effects, definition.unit);
                switch (definition.fold) {
                    case Multiply:
                        for (const Effect* effect : source.effects) {
                            BigNumber factor = FactorOf(source, *effect);
                            result.value *= factor;
                            total += factor;
                        }
                        break;
                    case Add: result.value += total; break;
                    case Subtract: result.value -= total; break;
                    // A contribution of 0.333 counts as 0.33 and leaves 0.67 of the base 1.
                    case Reduce: result.value -= Round(total, 2); break;
                }
            }
            // Items that are not owned are listed too, mostly with the neutral total. FindSources
            // keeps no source without effects, so back() has one to return; of several effects,
            // the last one's strength is shown.
            result.details.push_back({source.item, source.effects.back()->production * definition.unit, total});
        }
        if (definition.fold == Reduce) result.value = Max(result.value, 0);
    }
    BigNumber& cooldown = results[size_t(VaradodizDripCooldown)].value;
    // Applied after the fold: 24 hours of reductions would bring 86400 down to 0, and this holds
    // it at 3600. The details still show the full reductions.
    cooldown = Max(cooldown, LEAST_DRIP_COOLDOWN);
    // Other simulations leave maxBoostHours as it is. Fractions are cut off, so 25.5 gives 25.
    if (GameScene::IsMainSim()) maxBoostHours = int(results[size_t(MaxBoostTime)].value.ToDouble());
}

BigNumber UpgradeStatsManager::FactorOf(const Source& source, const Effect& effect) const {
    const ItemInfo& item = *source.item;
    // Comes before the test of ownership, since a room's factor counts even for an item that is
    // not owned. If the room gives no answer now, the factor is 1.
    if (source.hasOwnFactor) return Rooms::Ask(&Room::factor, item).value_or(1);
    if (!item.OwnsAnyAmountOf() && !IsSideOfChips(item)) return 1;
    // This factor changes with time and without any purchase, so a cached value is as old as the
    // last Refresh. TickController::Update marks the statistics stale when intervals complete.
    if (source.chamber && source.chamber->GrowsWithTime())
        return Round(BigNumber(source.chamber->FactorAfter(ChronosUpgradeSystem::ChamberSeconds())), 3);
    BigNumber factor = source.rule->Value(effect.production, item.owned(), *source.counters);
    ReportIfItHarms(item, factor);
    return factor;
}

BigNumber UpgradeStatsManager::GetMultiplierValue(Stat stat, const ItemInfo& item, const Effect& effect) {
    // Brings the counters up to date, which FactorOf reads through the pointer from CountersFor.
    Current(stat);
    const UpgradeRule& rule = UpgradeRule::Find(DEFINITIONS.at(stat).rules, item.type);
    bool hasOwnFactor = Rooms::Ask(&Room::factor, item).has_value();
    // Builds a source for this one question, so the item need not be among those found for the
    // statistic. Its effects stay empty because FactorOf takes the effect separately.
    return FactorOf({&item, {}, &rule, CountersFor(stat), TimeChamber::Find(item.type), hasOwnFactor}, effect);
}

const std::vector<Stat>& UpgradeStatsManager::StatsOf(const ItemInfo& item) {
    // Returned by reference, so the empty list must outlive the call. A list that is found lasts
    // until the next FindAllSources.
    static const std::vector<Stat> none;
    Current(Stat::SimulationSpeed);
    auto found = statsOfItem.find(&item);
    return found == statsOfItem.end() ? none : found->second;
}

}   // namespace game
