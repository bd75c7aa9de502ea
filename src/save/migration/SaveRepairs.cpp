/*
 * Repairs known faults of saves, some in the SaveFile record and some in the live items. The
 * repair of numbers that are a tenth too small takes two steps: CheckSaveForKnownCorruption leaves
 * the record as it is and reports what it finds, and RepairKnownCorruption later acts on the
 * findings in corruptionFound, which must have been filled by then. PatchBetaCorruption does that
 * work on both the record and the live items, so the items must be loaded before it runs.
 */
#include "save/migration/SaveRepairs.h"

#include "core/CrashReporter.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "items/NamesOfEvents.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"

namespace game {

using NamesOfEvents::FUNGI_BADGES;

namespace {

// What a glitch stands for, and the statistic that counts it.
struct GlitchLink {
    const char *item, *statistic, *glitch;
};
// The columns all have the same type, so the compiler doesn't notice swapped ids. An id without an
// item is no error: PatchGlitch skips a missing glitch and takes a missing item or statistic as
// not reached.
constexpr GlitchLink GLITCH_LINKS[] = {
    {"item_fish"_id, "stat_fish"_id, "glitch_fish"_id},
    {"item_humen"_id, "stat_human"_id, "glitch_human"_id},
    {"tech_economy"_id, "stat_middle"_id, "glitch_middle_age"_id},
    {"tech_mass_production"_id, "stat_industrial"_id, "glitch_industrial_rev"_id},
    {"tech_emergent_technoligy"_id, "stat_emergent"_id, "glitch_emergent_technoligy"_id},
    {"item_glires"_id, "stat_glires"_id, "glitch_glires"_id},
    {"item_ungulates"_id, "stat_ungulates"_id, "glitch_ungulates"_id},
    {"item_marsupials"_id, "stat_marsupial"_id, "glitch_marsupials"_id},
    {"item_caniformes"_id, "stat_caniformes"_id, "glitch_caniformes"_id},
    {"item_cetaceans"_id, "stat_cetaceans"_id, "glitch_cetaceans"_id},
    {"item_monotremes"_id, "stat_monotreme"_id, "glitch_monotremes"_id},
    {"item_feliformes"_id, "stat_feliformes"_id, "glitch_feliformes"_id},
    {"item_turtles"_id, "stat_turtle"_id, "glitch_turtle"_id},
    {"item_crocodillians"_id, "stat_croc"_id, "glitch_croc"_id},
    {"item_lizards"_id, "stat_lizard"_id, "glitch_lizard"_id},
    {"item_snakes"_id, "stat_snake"_id, "glitch_snake"_id},
    {"item_modern_birds"_id, "stat_modern_bird"_id, "glitch_bird"_id},
    {"item_galliformes"_id, "stat_galliformes"_id, "glitch_galliform"_id},
    {"item_anseriformes"_id, "stat_anseriformes"_id, "glitch_anseriform"_id},
    {"item_paleognathae"_id, "stat_paleognathae"_id, "glitch_paleognathae"_id},
    {"item_neoaves"_id, "stat_neoaves"_id, "glitch_neoaves"_id},
    {"tech_survival"_id, "stat_stone"_id, "glitch_ideas"_id},
    {"tech_stonehenge"_id, "stat_stonehenge"_id, "glitch_stonehenge"_id},
    {"tech_catalhoyuk"_id, "stat_catahoyuk"_id, "glitch_catalhoyuk"_id},
    {"tech_ziggurat"_id, "stat_ziggurat"_id, "glitch_ziggurat"_id},
    {"tech_parthenon"_id, "stat_parthenon"_id, "glitch_parthenon"_id},
    {"tech_rapa_nui"_id, "stat_rapa_nui"_id, "glitch_rapa_nui"_id},
    {"tech_machu_picchu"_id, "stat_machu_picchu"_id, "glitch_machu_picchu"_id},
};

void PatchGlitch(const GlitchLink& link) {
    ItemInfo* glitch = ItemInfo::FindItemOrNull(link.glitch);
    if (!glitch) return;
    // This reset comes before the check for ownership below, so a glitch whose item was reached
    // ends up at 1 again, but with its chapter ended.
    if (!glitch->MetDinoRankRequirement() || !glitch->MetSimScoreRequirement()) {
        glitch->SetOwned(0);
        glitch->EndChapter(false);
    }
    const ItemInfo* item = ItemInfo::FindItemOrNull(link.item);
    const ItemInfo* statistic = ItemInfo::FindItemOrNull(link.statistic);
    // TimesBought counts too, so an item that was bought and is no longer owned still proves that
    // it was reached.
    bool isReached =
        (item && (item->OwnsAnyAmountOf() || item->TimesBought() > 0)) || (statistic && statistic->OwnsAnyAmountOf());
    if (isReached && !glitch->OwnsAnyAmountOf()) glitch->SetOwned(1);
}

// True when the value is more than 0.0001 away from both whole neighbours: 1.2 is a fraction,
// while 2.99995 passes for 3 and absorbs rounding errors.
bool IsFraction(BigNumber value) {
    return !(Abs(value - Floor(value)) <= 0.0001) && !(Abs(Ceiling(value) - value) <= 0.0001);
}

// Up to 9 missions all are needed; from 10 to 12 two may be left out, and from 13 on three. So 9
// need 9, 10 need 8, and both 12 and 13 need 10.
int MissionsNeededToRankUp(size_t missions) {
    int count = int(missions);
    return count < 10 ? count : count <= 12 ? count - 2 : count - 3;
}

// The first rank is there without any missions.
template <class IsDone>
void RecountRank(std::string_view name, ItemInfo& rank, const SaveFile::Ranks& ranks, IsDone isDone) {
    auto reached = 1 + std::ranges::count_if(ranks, isDone);
    // A record without ranks says nothing about progress: reached would be 1 and throw the player
    // back to the first rank.
    if (ranks.empty() || rank.BigOwned() == reached) return;
    engine::LogError("{} RANK DESYNC {} fixed to {}", name, rank.owned(), reached);
    rank.SetOwned(reached);
}

}   // namespace

void PatchGlitches() {
    const ItemInfo& level = *"stat_total_player_level"_item;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->baseCost.c > 0) continue;                              // a module keeps its limit in dVar3
        if (item->IsSoldInTree() && item->TimesBought() > 0) continue;   // what was bought stays open
        for (const Req& requirement : item->required) {
            // Once dVar3 is 0 the remaining requirements are passed over, so an item is locked and
            // logged once even if several of them ask for a higher level.
            if (requirement.id != level.type || level.BigOwned() >= requirement.need || item->dVar3 == 0) continue;
            engine::LogInfo("{} shouldn't be unlocked yet, forcing it to be locked", id);
            item->dVar3 = 0;
        }
    }
    for (const GlitchLink& link : GLITCH_LINKS) PatchGlitch(link);
    PatchGlitchesIdx = 1;
}

void RepairFungiBadges(SaveFile& save) {
    for (const char* badge : FUNGI_BADGES) save.beyondItems.Remove(badge);
    // These two ids leave all three parts, whereas the badges above leave beyondItems alone.
    for (SaveFile::Items* items : {&save.beyondItems, &save.dinoItems, &save.eventItems}) {
        items->Remove("a_nano"_id);
        items->Remove("stat_ads_watched"_id);
    }
    // Checked first so that the warning appears only when there is something to remove.
    if (!save.dinoItems.Has("sim_score_ideas"_id)) return;
    engine::LogWarning("removing sim_score_ideas");
    save.dinoItems.Remove("sim_score_ideas"_id);
}

// An owned amount of 2 means that the badge was won once.
static void Win(const char* badge) {
    ItemInfo& item = ItemInfo::FindItem(badge);
    // Only ever raises the amount: a badge that stands at 3 keeps its 3, and a repeated call
    // changes nothing.
    if (item.owned() < 2) item.SetOwned(2);
}

void Fix_Fungi_Badge_Start_Check::Run() {
    // Relies on the order of FUNGI_BADGES, from bronze to gold, and compiles only while there are
    // exactly three.
    auto [bronze, silver, gold] = FUNGI_BADGES;
    if (ItemInfo::FindItem(gold).owned() == 2) {
        Win(bronze);
        Win(silver);
        if (ItemInfo* finished = ItemInfo::FindItemOrNull(NamesOfEvents::FUNGI_FINISHED)) finished->SetOwned(1);
    }
    if (ItemInfo::FindItem(silver).owned() == 2) Win(bronze);
    SaveSystem::QueueSave();
}

// Looks at no owned amounts before it gives all three badges, so the caller must have decided that
// the player deserves them.
void Fix_Fungi_Badges::GiveBadges() {
    engine::LogInfo("Fixing Fungi Badges");
    std::ranges::for_each(FUNGI_BADGES, Win);
    SaveSystem::SaveGame();
}

void MoveNanoBuyOutOfMetaVars(SaveFile& save) {
    const char* id = "a_nano_buy"_id;
    const ItemSaveData* entry = save.metaVars.Find(id);
    if (!entry) return;
    // The entry points into metaVars, so its value has to be copied before the removal. The entry
    // goes even if customVars had a value, and a second run then finds nothing to do.
    if (!save.customVars.Has(id)) save.customVars.Set(id, entry->bigOwned.ToString());
    save.metaVars.Remove(id);
}

SaveCorruption CheckSaveForKnownCorruption(const SaveFile& save) {
    std::string reasons;
    // Adds to the shared text of reasons as a side effect. An item that the save doesn't have
    // counts as sound.
    auto isCorrupt = [&](const char* id, std::string_view name) {
        const ItemSaveData* item = save.metaVars.Find(id);
        if (!item || !IsFraction(item->bigOwned)) return false;
        reasons += fmt::format("{}found corruption, fractional {}: {}", reasons.empty() ? "" : ", ", name,
                               item->bigOwned.ToString());
        return true;
    };
    SaveCorruption found{.dinoRank = isCorrupt("stat_dino_rank"_id, "dino rank"),
                         .beyondRank = isCorrupt("stat_beyond_rank"_id, "beyond rank"),
                         .logits = isCorrupt("stat_durire"_id, "doober amount")};
    if (found.IsFound()) {
        engine::LogError("Your save appears to be corrupt! {}", reasons);
        CrashReporter::LogException("SaveSystem: Save corrupt at load: " + reasons);
    }
    return found;
}

void PatchBetaCorruption(SaveFile& save, SaveCorruption corruption) {
    // Ranks are counted anew from their missions instead of being multiplied. A rank without
    // missions counts as done in both simulations: 0 collected meet the 0 needed, and all_of holds
    // for an empty list.
    if (corruption.dinoRank) {
        RecountRank("DINO", *"stat_dino_rank"_item, save.dinoRanks, [](const RankSaveData& rank) {
            return rank.collected >= MissionsNeededToRankUp(rank.missions.size());
        });
    }
    if (corruption.beyondRank) {
        RecountRank("Beyond", *"stat_beyond_rank"_item, save.beyondRanks, [](const RankSaveData& rank) {
            return std::ranges::all_of(rank.missions, &MissionSaveData::collected);
        });
    }
    // Rounded because a product such as 123.4 * 10 may miss the whole number 1234 by a little.
    if (corruption.logits) "stat_durire"_item->SetOwned(Round("stat_durire"_item->BigOwned() * 10));
    // Runs whichever of the flags is set. An amount of 1.2 becomes 12 and is then left alone, but
    // 0.25 becomes 2.5 and would grow to 25 in a second run, so this must not be repeated.
    for (SaveFile::Items* items : {&save.dinoItems, &save.beyondItems}) {
        for (auto& [id, item] : *items) {
            if (IsFraction(item.bigOwned)) item.bigOwned *= 10;
        }
    }
    for (ItemInfo* points : {&*"stat_level_points"_item, &*"stat_bonus_level_points"_item}) {
        // Any fraction counts here, without the tolerance of IsFraction.
        if (points->BigOwned() > Floor(points->BigOwned())) points->SetOwned(points->BigOwned() * 10);
    }
}

bool RepairKnownCorruption() {
    if (!corruptionFound->IsFound()) return true;
    // The copy is attempted only after the save has succeeded. If either fails, the findings stay
    // in corruptionFound and the repair can be asked for again.
    if (!SaveSystem::SaveGameAndWait() || !SaveFileIO::MakeSaveBackupCopy("BeforeRepair", true)) return false;
    // The exchange clears the findings as it hands them over, so that another call returns at the
    // top and multiplies nothing twice.
    PatchBetaCorruption(SaveSystem::save(), std::exchange(*corruptionFound, {}));
    SaveSystem::SaveGame();
    return true;
}

}   // namespace game
