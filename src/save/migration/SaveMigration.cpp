#include "save/migration/SaveMigration.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/Room.h"
#include "engine/base/Log.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "save/SaveFileIO.h"
#include "save/migration/MutagenRepair.h"
#include "save/migration/SaveRepairs.h"

namespace game {

using namespace SaveFileParserUtil;

namespace {

constexpr double MAX_LEGACY_MUTAGEN = 1e7;
constexpr int LOGITS_FOR_MAP_MODE = 15;   // the price of a store entry that no longer exists

std::vector<SaveFile::Items*> ItemsOfSimulations(SaveFile& save) {
    return {&save.mainItems, &save.dinoItems, &save.beyondItems, &save.eventItems};
}

// Items that belong to the player once lay in several places. The largest amount wins, and brings along what else that
// entry knew.
void PatchMetaSaveFile(SaveFile& save) {
    for (const ItemDefinition& meta : ItemDefs::GetMetaDefs()) {
        BigNumber best = meta.startOwned;
        ItemSaveData entry(best);
        bool isFound = false;
        if (const ItemSaveData* own = save.metaVars.Find(meta.type)) {
            entry = *own;
            if (own->bigOwned > best) best = own->bigOwned;
            entry.bigOwned = best;   // also in the place of an amount that is no number
            isFound = true;
        }
        if (const std::string* text = save.customVars.Find(meta.type)) {
            BigNumber amount = ConvertSavePairToBigDouble(meta.type, *text);
            if (amount > best) best = entry.bigOwned = amount;
            save.customVars.Remove(meta.type);
            isFound = true;
        }
        for (SaveFile::Items* items : ItemsOfSimulations(save)) {
            const ItemSaveData* stray = items->Find(meta.type);
            if (!stray) continue;
            if (stray->bigOwned > best) {
                best = stray->bigOwned;
                entry = *stray;
            }
            items->Remove(meta.type);
            isFound = true;
        }
        if (isFound) save.metaVars.Set(meta.type, std::move(entry));
    }
}

// Older versions knew fewer items that all simulations share. The rest lies with those of the main simulation, where
// another simulation would overlook it and then save that there is none.
void GatherSharedItems(SaveFile& save) {
    for (auto& [id, item] : ItemInfo::items()) {
        if (!ItemDefs::IsMetaVar(*item) || save.metaVars.Has(id)) continue;
        if (const ItemSaveData* entry = save.mainItems.Find(id)) {
            save.metaVars.Set(id, *entry);
        } else if (const std::string* text = save.customVars.Find(id)) {
            save.metaVars.Set(id, ItemSaveData(ConvertSavePairToBigDouble(id, *text)));
        }
        save.mainItems.Remove(id);
        save.customVars.Remove(id);
    }
}

// The map mode is no longer sold: whoever bought it gets the logits back.
void RefundMapMode(SaveFile& save) {
    ItemSaveData* mapMode = save.metaVars.Find("store_map_mode"_id);
    if (!mapMode || mapMode->bigOwned <= 0) return;
    mapMode->bigOwned = 0;
    save.metaVars["stat_durire"_id].bigOwned += LOGITS_FOR_MAP_MODE;
}

// Four of the shop's modules come in more and smaller steps than before: whoever owns some keeps what they give.
void SplitModuleSteps(SaveFile& save) {
    constexpr std::pair<const char*, double> NEW_STEPS_FOR_ONE[] = {{"store_riduvi_uprgade_stack_7"_id, 5},
                                                                    {"store_riduvi_uprgade_stack_8"_id, 5},
                                                                    {"store_riduvi_uprgade_stack_11"_id, 2.5},
                                                                    {"store_riduvi_uprgade_stack_12"_id, 2.5}};
    if (save.customVars.Has("moduleStepsConverted")) return;
    for (auto [id, steps] : NEW_STEPS_FOR_ONE) {
        for (SaveFile::Items* items : {&save.mainItems, &save.metaVars}) {
            if (ItemSaveData* module = items->Find(id)) module->bigOwned = Ceiling(module->bigOwned * steps);
        }
    }
    save.customVars.Set("moduleStepsConverted", "true");
}

// Items that are saved by their number alone learn the rest from the statistics that count them.
void RememberByStatistics(const SaveFile& save) {
    for (auto& [id, statisticId] : ItemDefs::FactoryStatIDs()) {
        ItemInfo* item = save.customVars.Has(id) ? ItemInfo::FindItemOrNull(id) : nullptr;
        const ItemInfo* statistic = ItemInfo::FindItemOrNull(statisticId);
        if (!item || !statistic || !statistic->OwnsAnyAmountOf()) continue;
        item->didShowCutscene = true;
        item->MarkAsBought(std::max(item->TimesBought(), statistic->owned()));
    }
}

// What the player had bought before a level began to open it needs no level any more.
void KeepOpenWhatWasBought() {
    for (auto& [id, item] : ItemInfo::items())
        if (item->IsSoldInTree() && item->HasSimLevelReq() && item->TimesBought() > 0) item->PassSimLevelGate();
}

// Gives the player what their achievements bring, where an older save lacks it.
void BringWhatAchievementsGive() {
    constexpr std::pair<const char*, const char*> GIFTS[] = {{"ach_you_were_here"_id, "store_icon_reboot_reward_1"_id},
                                                             {"ach_neutrino"_id, "a_neutrino_relic"_id}};
    for (auto [achievement, gift] : GIFTS) {
        if (ItemInfo::FindItem(achievement).OwnsAnyAmountOf() && ItemInfo::FindItemOrNull(gift))
            ItemInfo::FindItem(gift).SetOwned(1);
    }
}

struct ConstellationNode {
    const char *node, *constellation;
};
constexpr ConstellationNode CONSTELLATION_NODES[] = {
    {"ab_aqua_5"_id, "constellation_aquarius"_id},
    {"ab_capri_5"_id, "constellation_capricorn"_id},
    {"ab_sagit_5"_id, "constellation_sagittarius"_id},
    {"ab_scorp_5"_id, "constellation_scorpio"_id},
    {"ab_libra_5"_id, "constellation_libra"_id},
    {"ab_virgo_5"_id, "constellation_virgo"_id},
    {"ab_leo_5"_id, "constellation_leo"_id},
    {"ab_cancer_5"_id, "constellation_cancer"_id},
    {"ab_gemi_5"_id, "constellation_gemini"_id},
    {"ab_taurus_5"_id, "constellation_taurus"_id},
    {"ab_aries_5"_id, "constellation_aries"_id},
    {"ab_pisces_5"_id, "constellation_pisces"_id},
    {"ab_eridanus_5"_id, "constellation_eridanus"_id},
    {"ab_ursamajor_5"_id, "constellation_ursamajor"_id},
    {"ab_orion_5"_id, "constellation_orion"_id},
    {"ab_canismajor_5"_id, "constellation_canismajor"_id},
    {"ab_ursaminor_5"_id, "constellation_ursaminor"_id},
    {"ab_lyra_5"_id, "constellation_lyra"_id},
    {"ab_hydra_5"_id, "constellation_hydra"_id},
    {"ab_perseus_5"_id, "constellation_perseus"_id},
    {"ab_ara_5"_id, "constellation_ara"_id},
    {"ab_cygnus_5"_id, "constellation_cygnus"_id},
    {"ab_carina_5"_id, "constellation_carina"_id},
    {"ab_serpens_5"_id, "constellation_serpens"_id},
    {"ab_auriga_5"_id, "constellation_auriga"_id},
    {"ab_hercules_5"_id, "constellation_hercules"_id},
    {"ab_vela_5"_id, "constellation_vela"_id},
    {"ab_puppis_5"_id, "constellation_puppis"_id},
    {"ab_ophiuchus_5"_id, "constellation_ophiuchus"_id},
    {"ab_andromeda_5"_id, "constellation_andromeda"_id},
    {"ab_pegasus_5"_id, "constellation_pegasus"_id},
    {"ab_aquila_5"_id, "constellation_aquila"_id},
    {"ab_pavo_5"_id, "constellation_pavo"_id},
};
constexpr int CONSTELLATION_REWARD = 25;

// Who owns a constellation's last node has reached its first level.
void CheckAndFixConstellationDesynced() {
    int raised = 0;
    for (auto [nodeId, constellationId] : CONSTELLATION_NODES) {
        const ItemInfo* node = ItemInfo::FindItemOrNull(nodeId);
        ItemInfo* constellation = ItemInfo::FindItemOrNull(constellationId);
        if (!node || !constellation || !node->OwnsAnyAmountOf() || constellation->levels.size() < 2) continue;
        int firstLevel = constellation->levels[1];
        if (constellation->BigOwned() >= firstLevel) continue;
        constellation->SetOwned(firstLevel);
        ++raised;
    }
    if (raised == 0) return;
    engine::LogError("{} trophies desynced", raised);
    ItemInfo::ModifyOwned("stat_constellation_currency"_id, CONSTELLATION_REWARD);
}

}   // namespace

void MigrateData(SaveFile& save) {
    // The oldest saves don't name their version.
    const std::string* version = save.customVars.Find("saveVersion");
    if (!version || *version != Constants::VERSION) {
        SaveFileIO::CopyPreMigratedSaves();
        OnNewVersion.Raise();
    }
    save.customVars.Set("saveVersion", Constants::VERSION);
    // How far the save's layout has been brought forward.
    const std::string* stored = save.customVars.Find("saveMigrateIndex");
    int index = stored ? int(ConvertSavePairToInt("saveMigrateIndex", *stored)) : 0;
    if (index < 2) {
        if (ItemSaveData* trex = save.dinoItems.Find("d_trex"_id)) trex->dVar1 = 0;
        index = 2;
    }
    LegacyMutagenSaveRepair::ApplyMigration(save.customVars, index, MAX_LEGACY_MUTAGEN);
    save.customVars.Set("saveMigrateIndex", SaveText(index));
    PatchMetaSaveFile(save);
    GatherSharedItems(save);
    RefundMapMode(save);
    SplitModuleSteps(save);
    MoveNanoBuyOutOfMetaVars(save);
    RepairFungiBadges(save);
}

void MigrateDataAfterLoad(const SaveFile& save) {
    Rooms::CallAll(&Room::migrate, save);
    if (rebootConverted) BringWhatAchievementsGive();
    if (GameScene::IsMainSim()) {
        RememberByStatistics(save);
        KeepOpenWhatWasBought();
    }
    if (GameScene::IsBeyond()) CheckAndFixConstellationDesynced();
}

}   // namespace game
