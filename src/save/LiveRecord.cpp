#include "save/LiveRecord.h"

#include "engine/base/Log.h"
#include "game/GameScene.h"
#include "game/TimeManager.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "save/SavedValue.h"

namespace game {

using namespace SaveFileParserUtil;

namespace {

using Texts = engine::OrderedMap<std::string, std::string>;

// The main simulation writes customVars anew, so that items which no longer exist don't stay for ever. These come over
// from the old map; other rooms own them.
constexpr const char* KEPT_KEYS[] = {
    "kGuid", "lastEventPlayedForPrize", "lastRedeemedPrizeStartTime",
    "beyond_bank_stardust", "beyond_bank_energy", "beyond_bank_dark", "beyond_bank_sent",
    "bank_lte_a", "bank_lte_b", "bank_lte_e", "bank_lte_f",
    "DebugTime", "LastRewardTime", "LastReward", "respecCount", "reward_1time_claims",
};

void KeepOnlyWhatOthersOwn(Texts& customVars) {
    Texts kept;
    for (const char* key : KEPT_KEYS) {
        const std::string* value = customVars.Find(key);
        if (value && !value->empty()) kept.Set(key, *value);
    }
    customVars = std::move(kept);
}

// --- Items

SaveFile::Items* OwnItems(SaveFile& save) {
    switch (GameScene::Simulation()) {
    case SimulationOrigin::Dinosaurs: return &save.dinoItems;
    case SimulationOrigin::Beyond: return &save.beyondItems;
    case SimulationOrigin::Event: return &save.eventItems;
    default: return nullptr;
    }
}

// In the main simulation, some kinds of items have more to remember than how many there are.
bool HasEntryOfItsOwn(const ItemInfo& item) {
    switch (item.category) {
    case CategoryType::UPGRADE:
    case CategoryType::RESEARCH:
    case CategoryType::UPGRADE_TECH:
    case CategoryType::RESEARCH_TECH:
    case CategoryType::TROPHY:
    case CategoryType::GLITCH: return true;
    case CategoryType::ASCENSION: return item.ContainsMetaTag(MetaTag::RE_MODULE);
    default: return false;
    }
}

void StoreItem(SaveFile& save, const ItemInfo& item) {
    if (item.IsErrorItem()) return;
    if (ItemDefs::IsMetaVar(item)) {
        save.metaVars.Set(item.type, ItemSaveData(item));
    } else if (SaveFile::Items* own = OwnItems(save)) {
        bool isOwn = item.origin == GameScene::Simulation() && item.category != CategoryType::ASCENSION;
        if (isOwn && !item.ContainsMetaTag(MetaTag::RE_MODULE)) own->Set(item.type, ItemSaveData(item));
    } else if (item.nodeType == NodeType::PROGRESS_BAR || item.nodeType == NodeType::MANAGER) {
        // Of other simulations: the main one only looks at them.
    } else if (HasEntryOfItsOwn(item)) {
        save.mainItems.Set(item.type, ItemSaveData(item));
    } else {
        save.customVars.Set(item.type, SaveText(item.BigOwned()));
    }
}

enum class MetaItems { Load, Skip };

void LoadItems(SaveFile::Items& items, MetaItems metaItems = MetaItems::Load) {
    for (auto& [id, data] : items) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        if (!item || (metaItems == MetaItems::Skip && ItemDefs::IsMetaVar(*item))) continue;
        if (!data.bigOwned.IsFinite()) data.bigOwned = ItemSaveData(data.bigOwned).bigOwned;
        item->LoadData(data);
    }
}

void LoadOwnedFromText(ItemInfo& item, const std::string& text) { item.SetOwned(ConvertSavePairToBigDouble(item.type, text)); }

// Items of the main simulation that also count in the others.
void LoadItemsThatReachEverywhere(const Texts& customVars) {
    constexpr EffectMetaType EFFECTS[] = {EffectMetaType::NANOBOT, EffectMetaType::UNLOCK_RIDUVI_DRIP, EffectMetaType::VARADODIZ_DRIP_TIME,
                                          EffectMetaType::VARADODIZ_DRIP_CAPACITY, EffectMetaType::TIME_FLUX_MAX};
    size_t count = std::size(EFFECTS) - (GameScene::IsBeyond() ? 1 : 0);   // the Beyond has its own time flux
    for (auto& [id, text] : customVars) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        if (item && std::any_of(EFFECTS, EFFECTS + count, [&](EffectMetaType effect) { return item->ContainsEffect(effect); })) {
            LoadOwnedFromText(*item, text);
        }
    }
}

// A trophy is had or not; two may be won again with each run.
void CapTrophies() {
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::TROPHY || item->BigOwned() <= 1) continue;
        if (id != "tech_singularity" && id != "k_real_singularity") item->SetOwned(1);
    }
}

void LoadMainItems(SaveFile& save) {
    for (auto& [id, text] : save.customVars) {
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) LoadOwnedFromText(*item, text);
    }
    LoadItems(save.mainItems);
    CapTrophies();
    // The tree shows nodes that depend on what was reached elsewhere.
    LoadItems(save.dinoItems);
    LoadItems(save.beyondItems, MetaItems::Skip);
}

}   // namespace

void StoreLiveGame(SaveFile& save) {
    save.metaVars.Clear();
    if (SaveFile::Items* own = OwnItems(save)) {
        own->Clear();
    } else {
        KeepOnlyWhatOthersOwn(save.customVars);
    }
    SavedValueBase::WriteAll(save.customVars);
    TimeManager::instance().StoreTo(save.customVars);
    for (auto& [id, item] : ItemInfo::items()) StoreItem(save, *item);
}

void LoadLiveGame(SaveFile& save) {
    SavedValueBase::ReadAll(save.customVars);
    TimeManager::instance().LoadFrom(save.customVars);
    LoadItems(save.metaVars);
    if (SaveFile::Items* own = OwnItems(save)) {
        LoadItems(*own, GameScene::IsDinosaurSim() ? MetaItems::Load : MetaItems::Skip);
        LoadItemsThatReachEverywhere(save.customVars);
    } else {
        LoadMainItems(save);
    }
}

}   // namespace game
