#include "save/SaveRepairs.h"

#include "engine/base/Log.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// What a glitch stands for, and the statistic that counts it.
struct GlitchLink {
    const char *item, *statistic, *glitch;
};
constexpr GlitchLink GLITCH_LINKS[] = {
    {"item_fish", "stat_fish", "glitch_fish"},
    {"item_humen", "stat_human", "glitch_human"},
    {"tech_economy", "stat_middle", "glitch_middle_age"},
    {"tech_mass_production", "stat_industrial", "glitch_industrial_rev"},
    {"tech_emergent_technoligy", "stat_emergent", "glitch_emergent_technoligy"},
    {"item_glires", "stat_glires", "glitch_glires"},
    {"item_ungulates", "stat_ungulates", "glitch_ungulates"},
    {"item_marsupials", "stat_marsupial", "glitch_marsupials"},
    {"item_caniformes", "stat_caniformes", "glitch_caniformes"},
    {"item_cetaceans", "stat_cetaceans", "glitch_cetaceans"},
    {"item_monotremes", "stat_monotreme", "glitch_monotremes"},
    {"item_feliformes", "stat_feliformes", "glitch_feliformes"},
    {"item_turtles", "stat_turtle", "glitch_turtle"},
    {"item_crocodillians", "stat_croc", "glitch_croc"},
    {"item_lizards", "stat_lizard", "glitch_lizard"},
    {"item_snakes", "stat_snake", "glitch_snake"},
    {"item_modern_birds", "stat_modern_bird", "glitch_bird"},
    {"item_galliformes", "stat_galliformes", "glitch_galliform"},
    {"item_anseriformes", "stat_anseriformes", "glitch_anseriform"},
    {"item_paleognathae", "stat_paleognathae", "glitch_paleognathae"},
    {"item_neoaves", "stat_neoaves", "glitch_neoaves"},
    {"tech_survival", "stat_stone", "glitch_ideas"},
    {"tech_stonehenge", "stat_stonehenge", "glitch_stonehenge"},
    {"tech_catalhoyuk", "stat_catahoyuk", "glitch_catalhoyuk"},
    {"tech_ziggurat", "stat_ziggurat", "glitch_ziggurat"},
    {"tech_parthenon", "stat_parthenon", "glitch_parthenon"},
    {"tech_rapa_nui", "stat_rapa_nui", "glitch_rapa_nui"},
    {"tech_machu_picchu", "stat_machu_picchu", "glitch_machu_picchu"},
};

void PatchGlitch(const GlitchLink& link) {
    ItemInfo* glitch = ItemInfo::FindItemOrNull(link.glitch);
    if (!glitch) return;
    if (!glitch->MetDinoRankRequirement() || !glitch->MetSimScoreRequirement()) {
        glitch->SetOwned(0);
        glitch->dVar4 = 0;
    }
    const ItemInfo* item = ItemInfo::FindItemOrNull(link.item);
    const ItemInfo* statistic = ItemInfo::FindItemOrNull(link.statistic);
    bool isReached =
        (item && (item->OwnsAnyAmountOf() || item->dVar4 > 0)) || (statistic && statistic->OwnsAnyAmountOf());
    if (isReached && !glitch->OwnsAnyAmountOf()) glitch->SetOwned(1);
}

bool IsFraction(BigNumber value) {
    return !(Abs(value - Floor(value)) <= 0.0001) && !(Abs(Ceiling(value) - value) <= 0.0001);
}

bool IsFraction(const SaveFile::Items& items, const char* id) {
    const ItemSaveData* item = items.Find(id);
    return item && IsFraction(item->bigOwned);
}

int MissionsNeededToRankUp(size_t missions) {
    int count = int(missions);
    return count < 10 ? count : count <= 12 ? count - 2 : count - 3;
}

// The first rank is there without any missions.
template <class IsDone>
void RecountRank(ItemInfo& rank, const SaveFile::Ranks& ranks, IsDone isDone) {
    auto reached = 1 + std::ranges::count_if(ranks, isDone);
    if (ranks.empty() || rank.BigOwned() == reached) return;
    engine::LogError("{} {} fixed to {}", rank.type, rank.owned(), reached);
    rank.SetOwned(reached);
}

}   // namespace

void PatchGlitches() {
    const ItemInfo& level = *"stat_total_player_level"_item;
    for (auto& [id, item] : ItemInfo::items()) {
        for (const Req& requirement : item->required) {
            if (requirement.id == level.type && level.BigOwned() < requirement.need) item->dVar3 = 0;
        }
    }
    for (const GlitchLink& link : GLITCH_LINKS) PatchGlitch(link);
}

void RepairFungiBadges(SaveFile& save) {
    for (const char* badge : {"ach_badge_fungi", "ach_badge_fungi_2", "ach_badge_fungi_3"})
        save.beyondItems.Remove(badge);
    for (SaveFile::Items* items : {&save.beyondItems, &save.dinoItems, &save.eventItems}) {
        items->Remove("a_nano");
        items->Remove("stat_ads_watched");
    }
    save.dinoItems.Remove("sim_score_ideas");
}

SaveCorruption CheckSaveForKnownCorruption(const SaveFile& save) {
    SaveCorruption found{.dinoRank = IsFraction(save.metaVars, "stat_dino_rank"),
                         .beyondRank = IsFraction(save.metaVars, "stat_beyond_rank"),
                         .logits = IsFraction(save.metaVars, "stat_durire")};
    if (found.IsFound()) {
        engine::LogError("[Save] Numbers that must be whole have fractions:{}{}{}",
                         found.dinoRank ? " dinosaur rank" : "", found.beyondRank ? " Beyond rank" : "",
                         found.logits ? " logits" : "");
    }
    return found;
}

void PatchBetaCorruption(SaveFile& save, SaveCorruption corruption) {
    if (corruption.dinoRank) {
        RecountRank(*"stat_dino_rank"_item, save.dinoRanks, [](const RankSaveData& rank) {
            return rank.collected >= MissionsNeededToRankUp(rank.missions.size());
        });
    }
    if (corruption.beyondRank) {
        RecountRank(*"stat_beyond_rank"_item, save.beyondRanks, [](const RankSaveData& rank) {
            return std::ranges::all_of(rank.missions, &MissionSaveData::collected);
        });
    }
    if (corruption.logits) "stat_durire"_item->SetOwned(Round("stat_durire"_item->BigOwned() * 10));
    for (SaveFile::Items* items : {&save.dinoItems, &save.beyondItems}) {
        for (auto& [id, item] : *items) {
            if (IsFraction(item.bigOwned)) item.bigOwned *= 10;
        }
    }
    for (ItemInfo* points : {&*"stat_level_points"_item, &*"stat_bonus_level_points"_item}) {
        if (points->BigOwned() > Floor(points->BigOwned())) points->SetOwned(points->BigOwned() * 10);
    }
}

}   // namespace game
