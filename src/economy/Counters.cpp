#include "economy/Counters.h"

#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "save/RealityRebootConversion.h"
#include "tree/GameViewMapRoom.h"

namespace game {

using enum Counter;

namespace {

// The first run after an old save was converted counts so many generators in each garden.
constexpr int LEVELS_AFTER_CONVERSION = 50;

// Not every simulation has all that is counted.
BigNumber Owned(const ItemInCode& item) { return item.OrNull() ? item->BigOwned() : 0; }
BigNumber Owned(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item ? item->BigOwned() : 0;
}

bool IsFirstRunAfterConversion() {
    int ascensions = RealityRebootConversion::convAscensions;
    return ascensions > 0 && ascensions == "stat_ascend"_item->OwnedInt();
}

bool IsMainGenerator(const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation && (item.baseIncomeRate.a > 0 || item.baseIncomeRate.b > 0);
}

constexpr std::array CIVILIZATIONS = {
    "tech_survival", "tech_production", "tech_culture", "tech_warfare", "tech_economy", "tech_empire", "tech_scientific_rev",
    "tech_mass_production", "tech_mass_media", "tech_information_technoligy", "tech_emergent_technoligy"};

bool IsReached(std::string_view civilization) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(civilization);
    // The stone age was reached when it was first shown: it is no purchase.
    return item && (civilization == CIVILIZATIONS[0] ? item->didShowCutscene : item->OwnsAnyAmountOf());
}

bool IsRealityEngineUpgrade(const ItemInfo& item) {
    return item.category == CategoryType::ASCENSION || item.type == "achievement_singularity" || item.type == "achievement_terraform";
}

// Everything else that is counted. Statistics and most achievements aren't.
bool CountsAsGained(const ItemInfo& item) {
    switch (item.category) {
    case CategoryType::STAT:
    case CategoryType::GAME_STATE: return false;
    case CategoryType::ACHIEVEMENT: return IsRealityEngineUpgrade(item);
    default: return true;
    }
}

}   // namespace

bool IsPurchasedCosmetic(const ItemInfo& item) {
    using enum MetaTag;
    constexpr std::array TAGS = {STORE_COSMETIC, STORE_PROFILE_ICON, STORE_SOUNDPACK, STORE_JUKEBOX_PACK, STORE_SOUND_OTHER, STORE_NANOBOT_SKIN};
    return item.OwnsAnyAmountOf() && std::ranges::any_of(TAGS, [&](MetaTag tag) { return item.ContainsMetaTag(tag); }) &&
           !ItemDefs::IsGrantOnlyProfileIcon(item.type);
}

void Counters::Recount() {
    values = {};
    CountGenerators();
    CountWhatWasGained();

    At(civilizations) = std::ranges::count_if(CIVILIZATIONS, IsReached);
    At(extinctions) = Owned("stat_dino_rank"_item) + 50 * Owned("stat_dino_prestige"_item);
    At(beyondRank) = Owned("stat_beyond_rank"_item);
    At(badges) = Calculator::TotalBadgeCount();
    At(metabitFills) = Owned("stat_total_entropy_bit_fill_count"_item);
    At(knowledgeFills) = Owned("stat_total_idea_bit_fill_count"_item);
    At(allFills) = At(metabitFills) + At(knowledgeFills);
    At(ideasThisRun) = Owned("stat_idea_this_sim"_item);
    At(tensOfSimScore) = Floor((Owned("sim_score_entropy") + Owned("sim_score_ideas")) / 10);
}

void Counters::CountGenerators() {
    static const ItemInfoMatcher generators(IsMainGenerator);
    for (const ItemInfo* item : generators) {
        const BigNumber& owned = item->BigOwned();
        if (item->baseIncomeRate.a > 0) At(entropyGenerators) += owned;
        if (item->baseIncomeRate.b > 0) At(ideaGenerators) += owned;
        if (auto garden = GardenOf(*item)) At(Counter(*garden)) += owned;
    }
    At(allGenerators) = At(entropyGenerators) + At(ideaGenerators);
    At(humanGenerators) = Owned("item_humen"_item);
    At(singularityGenerators) = Owned("tech_singularity"_item);
    At(emergentAgeGenerators) = Owned("tech_emergent_technoligy"_item);
    if (!IsFirstRunAfterConversion()) return;
    for (size_t garden = 0; garden < GARDENS; ++garden) values[garden] = LEVELS_AFTER_CONVERSION;
}

void Counters::CountWhatWasGained() {
    static const ItemInfoMatcher items(CountsAsGained);
    for (const ItemInfo* item : items) {
        bool isBeyond = item->origin == SimulationOrigin::Beyond, isDino = item->origin == SimulationOrigin::Dinosaurs;
        bool isKnown = item->nodeType == NodeType::PROGRESS_BAR && item->didShowCutscene;
        if (isKnown && isBeyond) At(uniqueBeyond) += 1;
        if (isKnown && isDino) At(uniqueDinos) += 1;
        if (!item->OwnsAnyAmountOf()) continue;

        bool isTrait = item->nodeType == NodeType::MANAGER && !item->tags.empty();
        if (isTrait && isBeyond) At(uniqueBeyondTraits) += 1;
        if (isTrait && isDino) At(uniqueDinoTraits) += 1;
        bool isTechnology = item->category == CategoryType::RESEARCH_TECH;
        if (item->origin == SimulationOrigin::MainSimulation && (isTechnology || item->category == CategoryType::RESEARCH)) {
            if (item->type != "item_sun") At(research) += item->BigOwned();
            if (isTechnology) At(technologyResearch) += item->BigOwned();
        }
        if (IsRealityEngineUpgrade(*item)) At(realityEngineUpgrades) += item->BigOwned();
        if (IsPurchasedCosmetic(*item)) At(cosmetics) += 1;
        bool isComplete = item->category == CategoryType::GLITCH && item->IsChapterPast();
        if (isComplete && GameViewMapRoom::IsCurrentTerminusChamberGlitch(item->type)) At(terminusChamberNodes) += 1;
    }
}

}   // namespace game
