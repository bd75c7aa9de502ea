/*
 * Splits a generator's income into the factors behind it. Of() adds the speed first, then the
 * reality engine and the garden if the generator belongs to one, then mastery and evolution from
 * the effects on it. Its helper add() drops sections that do nothing, sorts the rest and copies
 * their sources to the flat list. The loop over the effects fills that list itself, because
 * ascension items must stay out of it. The order of the add() calls is the order of the sections.
 */
#include "stores/rules/ProductionBreakdown.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemIncome.h"
#include "items/ItemMatchers.h"
#include "text/LocalizedUiText.h"

namespace game {

namespace {

using Section = ProductionBreakdown::Section;
using Source = ProductionBreakdown::Source;

Source SourceOf(const ItemInfo& item, BigNumber factor, bool alwaysCounts = false) {
    // The amount appears from two copies up, as in "Name (3)". With alwaysCounts a single copy
    // shows it too, as "Name (1)".
    if (item.BigOwned() <= 1 && !alwaysCounts) return {item.DisplayName(), factor};
    return {fmt::format("{} ({})", item.DisplayName(), item.BigOwned().ToString()), factor};
}

// The factor is the statistic's own total, not a product of the listed sources. An owned source is
// listed even while its value is 1, and one that isn't owned is listed if its value exceeds 1.
Section SectionOf(const char* term, Stat stat) {
    Section section{term, upgradeStats()[stat], {}};
    for (const UpgradeDetails& source : upgradeStats().Details(stat)) {
        if (source.item->OwnsAnyAmountOf() || source.TotalValue > 1)
            section.sources.push_back({source.Name(), source.TotalValue});
    }
    return section;
}

// Outside the main simulation the reality engine does nothing: what counts is the simulation's own.
Section OwnSpeedSection() {
    Section speed{"a_global_speed", FactorOfAllGenerators(), {}};
    auto add = [&](const std::string& name, double factor) {
        if (factor > 1) speed.sources.push_back({name, factor});
    };
    ForEachGameSpeed([&](const ItemInfo& source, double factor) { speed.sources.push_back(SourceOf(source, factor)); });
    // The constant is a bonus on top of 1, so 0 gives a factor of 1, which add() leaves out.
    add(LocalizedUiText::Get("w_boost"), 1 + Constants::BOOST_PRODUCTION);
    if (GameScene::IsEventScene()) {
        add(LocalizedUiText::Get("lte_event_rerun"), Calculator::CalculateBadgeBonus());
        add(LocalizedUiText::Get("seg_challenge_mode"), Calculator::CalculateEnhancementEffect(0));
    }
    return speed;
}

Section SpeedSection() {
    if (!GameScene::IsMainSim()) return OwnSpeedSection();
    double boost = Constants::PRODUCTION_RATE;
    Section speed = SectionOf("a_global_speed", Stat::SimulationSpeed);
    // SectionOf also lists owned upgrades that do nothing yet. They are cleared before the boost
    // is multiplied in, so that they don't appear as the reason for it.
    if (speed.factor <= 1) speed.sources.clear();
    // The debug scale gets no source of its own. If it alone raises the factor, the section has no
    // sources and add() drops it.
    speed.factor *= *Constants::DEBUG_TIME_SCALE * boost;
    // Any other rate still multiplies the factor, but no source names it.
    if (boost == 2 || boost == 4) {
        const char* sign = boost == 2 ? "<sprite=6> " : "<sprite=5> ";
        speed.sources.push_back({sign + LocalizedUiText::Get("w_boost"), boost});
    }
    return speed;
}

void SortSources(std::vector<Source>& sources) { std::ranges::stable_sort(sources, std::greater(), &Source::factor); }

}   // namespace

ProductionBreakdown ProductionBreakdown::Of(const ItemInfo& generator) {
    ProductionBreakdown result{.income = generator.incomeRate(), .base = generator.baseIncomeRate};
    result.owned = generator.owned();
    result.total = generator.readIncomeMultiplier() * FactorOfAllGenerators();

    auto add = [&](Section section, bool isListed = true) {
        if (section.factor <= 1 || section.sources.empty()) return;
        SortSources(section.sources);
        // This copy has to come before the move below, which takes the sources out of the section.
        if (isListed) result.sources.insert(result.sources.end(), section.sources.begin(), section.sources.end());
        result.sections.push_back(std::move(section));
    };
    add(SpeedSection());
    if (std::optional<Garden> garden = GardenOf(generator)) {
        using enum Stat;
        // Indexed by the garden's value, so the order must follow the Garden enum. An entry out of
        // place would show the bonus of another garden.
        constexpr std::array OF_GARDENS = {primordialSoupMultiplier, oceanMultiplier,  landMultiplier,
                                           ancientMultiplier,        modernMultiplier, futureMultiplier};
        add(SectionOf("a_total_ascension_bonus", EarnsIdeas(*garden) ? ideaMultiplier : entropyMultiplier));
        Section all = SectionOf("a_total_garden_bonus", OF_GARDENS[size_t(*garden)]);
        all.total = TermOfTotal(*garden);
        add(std::move(all));
    }

    // Both start at the neutral factor 1 and are multiplied by each owned source: sources of 2 and
    // 3 make 6.
    Section mastery{"a_total_master_bonus", 1, {}}, evolution{"a_total_zez_bonus", 1, {}};
    for (auto [source, effect] : ItemInfoCacher::GetEffectsOn(generator.type)) {
        if (!source->OwnsAnyAmountOf()) continue;
        // Other effects of an ascension item count as evolution, yet they stay out of the flat
        // list as well.
        bool isMastery = source->category == CategoryType::ASCENSION && effect->type == EffectMetaType::STANDARD;
        Section& section = isMastery ? mastery : evolution;
        BigNumber factor = FactorOfEffect(*source, *effect);
        section.factor *= factor;
        section.sources.push_back(SourceOf(*source, factor, isMastery));
        if (source->category != CategoryType::ASCENSION) result.sources.push_back({source->DisplayName(), factor});
    }
    // Not listed here, because the loop has already put the sources it wants into the flat list; a
    // second copy would double them.
    add(std::move(mastery), false);
    add(std::move(evolution), false);
    // Sources from the loop never passed a test of their factor, and those from a section may be
    // idle although the section as a whole isn't.
    std::erase_if(result.sources, [](const Source& source) { return source.factor <= 1; });
    SortSources(result.sources);
    return result;
}

}   // namespace game
