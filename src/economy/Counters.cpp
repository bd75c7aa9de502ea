#include "economy/Counters.h"

#include "core/Constants.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

using enum Counter;

namespace {

// Not every simulation has all items that are counted.
BigNumber Owned(const ItemInCode& item) { return item.OrNull() ? item->BigOwned() : 0; }

constexpr const char* CIVILIZATIONS[] = {"tech_production"_id,
                                         "tech_culture"_id,
                                         "tech_warfare"_id,
                                         "tech_economy"_id,
                                         "tech_empire"_id,
                                         "tech_scientific_rev"_id,
                                         "tech_mass_production"_id,
                                         "tech_mass_media"_id,
                                         "tech_information_technoligy"_id,
                                         "tech_emergent_technoligy"_id};

bool IsCosmetic(const ItemInfo& item) {
    using enum MetaTag;
    constexpr std::array TAGS = {STORE_COSMETIC,     STORE_PROFILE_ICON, STORE_SOUNDPACK,
                                 STORE_JUKEBOX_PACK, STORE_SOUND_OTHER,  STORE_NANOBOT_SKIN};
    return std::ranges::any_of(TAGS, [&](MetaTag tag) { return item.ContainsMetaTag(tag); }) &&
           !ItemDefs::IsGrantOnlyProfileIcon(item.type);
}

bool IsRealityEngineUpgrade(const ItemInfo& item) {
    return item.category == CategoryType::ASCENSION || item.type == "achievement_singularity"_id ||
           item.type == "achievement_terraform"_id;
}

// What an item is counted for, and how.
struct CountedItem {
    const ItemInfo* item;
    Counter counter;
    enum { EachOne, Once, OnceSeen } how;   // seen: its first presentation was shown
};

void AddCountsOf(const ItemInfo& item, std::vector<CountedItem>& counts) {
    auto add = [&](Counter counter, auto how) { counts.push_back({&item, counter, how}); };
    bool isMain = item.origin == SimulationOrigin::MainSimulation, isBeyond = item.origin == SimulationOrigin::Beyond;
    bool isDino = item.origin == SimulationOrigin::Dinosaurs;

    if (isMain && item.baseIncomeRate.a > 0) add(entropyGenerators, CountedItem::EachOne);
    if (isMain && item.baseIncomeRate.b > 0) add(ideaGenerators, CountedItem::EachOne);
    // A generator of both currencies counts twice in a garden that earns ideas. Elsewhere only entropy counts.
    if (auto garden = GardenOf(item); garden && isMain) {
        if (item.baseIncomeRate.a > 0) add(Counter(*garden), CountedItem::EachOne);
        if (item.baseIncomeRate.b > 0 && EarnsIdeas(*garden)) add(Counter(*garden), CountedItem::EachOne);
    }

    bool isTechnology = item.category == CategoryType::RESEARCH_TECH;
    if (isMain && isTechnology) add(technologyResearch, CountedItem::EachOne);
    bool isResearch = isTechnology || item.category == CategoryType::RESEARCH;
    if (isMain && isResearch && item.type != "item_sun"_id) add(research, CountedItem::EachOne);
    if (IsRealityEngineUpgrade(item)) add(realityEngineUpgrades, CountedItem::EachOne);
    if (IsCosmetic(item)) add(cosmetics, CountedItem::Once);

    if (item.nodeType == NodeType::PROGRESS_BAR && (isBeyond || isDino))
        add(isBeyond ? uniqueBeyond : uniqueDinos, CountedItem::OnceSeen);
    if (item.nodeType == NodeType::MANAGER && (isBeyond || isDino))
        add(isBeyond ? uniqueBeyondTraits : uniqueDinoTraits, CountedItem::Once);

    // The stone age was reached when it was first shown: it is no purchase.
    if (item.type == "tech_survival"_id) add(civilizations, CountedItem::OnceSeen);
    if (std::ranges::find(CIVILIZATIONS, item.type) != std::end(CIVILIZATIONS)) add(civilizations, CountedItem::Once);
}

}   // namespace

void Counters::Recount() {
    static const RegistryList<CountedItem> counts([](std::vector<CountedItem>& counts) {
        for (auto& [id, item] : ItemInfo::items()) AddCountsOf(*item, counts);
    });
    *this = {};
    for (auto [item, counter, how] : counts) {
        // What can only be given is owned -1 times before that.
        bool counted = how == CountedItem::OnceSeen ? item->didShowCutscene : item->OwnsAnyAmountOf();
        if (counted) At(counter) += how == CountedItem::EachOne ? item->BigOwned() : 1;
    }
    At(allGenerators) = At(entropyGenerators) + At(ideaGenerators);
    At(humanGenerators) = Owned("item_humen"_item);
    At(singularityGenerators) = Owned("tech_singularity"_item);
    At(emergentAgeGenerators) = Owned("tech_emergent_technoligy"_item);

    Rooms::CallAll(&Room::count, *this);
    At(extinctions) = Owned("stat_dino_rank"_item) + Constants::DINO_RANKS * Owned("stat_dino_prestige"_item);
    At(beyondRank) = Owned("stat_beyond_rank"_item);
    At(badges) = Calculator::TotalBadgeCount();
    At(metabitFills) = Max(Owned("stat_total_entropy_bit_fill_count"_item), 0);
    At(knowledgeFills) = Max(Owned("stat_total_idea_bit_fill_count"_item), 0);
    At(allFills) = At(metabitFills) + At(knowledgeFills);
    At(ideasThisRun) = Owned("stat_idea_this_sim"_item);
    At(tensOfSimScore) = Floor((Owned("sim_score_entropy"_item) + Owned("sim_score_ideas"_item)) / 10);
}

Counters Counters::ForEntropy() const {
    Counters counters = *this;
    if (levelsForEntropy > 0) std::fill_n(counters.values.begin(), GARDENS, levelsForEntropy);
    return counters;
}

}   // namespace game
