#include "save/LiveRecord.h"

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/Room.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "save/SavedValue.h"

namespace game {

using namespace SaveFileParserUtil;

namespace {

using Texts = engine::OrderedMap<std::string, std::string>;

// --- The bank

using enum Cry::FieldSelector;

// "" where the running simulation has no such currency.
std::string KeyOf(Cry::FieldSelector slot) {
    const Currency* currency = FindCurrency(GameScene::Simulation(), slot);
    return currency ? currency->saveKey : "";
}

void StoreBank(Texts& customVars) {
    auto store = [&](const std::string& key, auto value) {
        if (!key.empty()) customVars.Set(key, SaveText(value));
    };
    const Cry& bank = Calculator::bank();
    store(KeyOf(A), bank.a);
    store(KeyOf(B), bank.b);
    store(KeyOf(C), bank.c);
    store(KeyOf(D), bank.d);
    store(KeyOf(E), bank.e);
    store(KeyOf(F), bank.f);
    store(KeyOf(G), bank.g);
    store(KeyOf(H), bank.h);
    store("prestige", Calculator::prestige);
    store("prestigeCurGame", Calculator::prestigeCurGame);
    store("statTotal", Calculator::statTotal);
    store("statTotalIdeas", Calculator::statTotalIdeas);
}

void LoadBank(const Texts& customVars) {
    auto big = [&](const std::string& key) {
        const std::string* text = customVars.Find(key);
        return text ? ConvertSavePairToBigDouble(key, *text) : BigNumber();
    };
    auto plain = [&](const std::string& key) {
        const std::string* text = customVars.Find(key);
        return text ? ConvertSavePairToDouble(key, *text) : 0;
    };
    Calculator::RestoreBank({big(KeyOf(A)), big(KeyOf(B)), plain(KeyOf(C)), std::abs(plain(KeyOf(D))), plain(KeyOf(E)),
                             plain(KeyOf(F)), std::abs(plain(KeyOf(G))), std::abs(plain(KeyOf(H)))});
    for (const char* total : {"statTotal", "statTotalIdeas"})
        if (!customVars.Has(total)) engine::LogInfo("load: no {}, setting to zero", total);
    Calculator::prestige = Abs(big("prestige"));
    Calculator::prestigeCurGame = Abs(big("prestigeCurGame"));
    Calculator::statTotal = Abs(big("statTotal"));
    Calculator::statTotalIdeas = Abs(big("statTotalIdeas"));
}

// --- Items

SaveFile::Items* OwnItems(SaveFile& save) {
    auto own = TraitsOf(GameScene::Simulation()).ownItems;
    return own ? &(save.*own) : nullptr;
}

// In the main simulation, some kinds of items have more to remember than how many there are.
bool HasEntryOfItsOwn(const ItemInfo& item) {
    return item.IsSoldInTree() || item.category == CategoryType::GLITCH ||
           (item.category == CategoryType::ASCENSION && item.ContainsMetaTag(MetaTag::RE_MODULE));
}

// Stores the item in one part of the record, and removes it from the other, where an older version may have kept it.
void StoreInMainPart(SaveFile& save, const ItemInfo& item, SaveFile::Items* place) {
    for (SaveFile::Items* other : {&save.metaVars, &save.mainItems}) {
        if (other != place) other->Remove(item.type);
    }
    if (place) {
        save.customVars.Remove(item.type);
        place->Set(item.type, ItemSaveData(item));
    } else {
        save.customVars.Set(item.type, SaveText(item.BigOwned()));
    }
}

void StoreItem(SaveFile& save, const ItemInfo& item) {
    if (item.IsErrorItem()) return;
    if (ItemDefs::IsMetaVar(item)) {
        StoreInMainPart(save, item, &save.metaVars);
    } else if (SaveFile::Items* own = OwnItems(save)) {
        bool isOwn = item.origin == GameScene::Simulation() && item.category != CategoryType::ASCENSION;
        if (isOwn && !item.ContainsMetaTag(MetaTag::RE_MODULE)) own->Set(item.type, ItemSaveData(item));
    } else if (item.nodeType != NodeType::PROGRESS_BAR && item.nodeType != NodeType::MANAGER) {
        // Progress bars and cards belong to other simulations: the main one only looks at them.
        StoreInMainPart(save, item, HasEntryOfItsOwn(item) ? &save.mainItems : nullptr);
    }
}

// Older versions left 14.999999999999991 of 115 after a payment of 100, and that didn't pay for 15.
BigNumber WithoutRoundingErrors(BigNumber owned) {
    constexpr double HAIR = 1e-9;
    BigNumber whole = Round(owned);
    return Abs(owned - whole) < HAIR ? whole : owned;
}

enum class MetaItems { Load, Skip };

void LoadItems(SaveFile::Items& items, MetaItems metaItems = MetaItems::Load) {
    for (auto& [id, data] : items) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        if (!item || (metaItems == MetaItems::Skip && ItemDefs::IsMetaVar(*item))) continue;
        data.bigOwned = WithoutRoundingErrors(data.bigOwned);
        item->LoadData(data);
    }
}

// With its content missing or broken, the game would know only a few of the player's items: that isn't the game they
// left.
void CheckThatItemsAreKnown(const SaveFile& save) {
    constexpr size_t ENOUGH_TO_TELL = 20;
    size_t all = 0, known = 0;
    for (const SaveFile::Items* items : {&save.metaVars, &save.mainItems}) {
        all += items->Size();
        known += size_t(std::ranges::count_if(*items, [](auto& item) { return ItemInfo::FindItemOrNull(item.first); }));
    }
    if (all < ENOUGH_TO_TELL || known * 2 > all) return;
    throw std::runtime_error(fmt::format("the game knows only {} of the {} items in this save", known, all));
}

void LoadOwnedFromText(ItemInfo& item, const std::string& text) {
    item.SetOwned(WithoutRoundingErrors(ConvertSavePairToBigDouble(item.type, text)));
}

// Items of the main simulation that also count in the others.
void LoadItemsThatReachEverywhere(const Texts& customVars) {
    constexpr EffectMetaType EFFECTS[] = {EffectMetaType::NANOBOT, EffectMetaType::UNLOCK_RIDUVI_DRIP,
                                          EffectMetaType::VARADODIZ_DRIP_TIME, EffectMetaType::VARADODIZ_DRIP_CAPACITY,
                                          EffectMetaType::TIME_FLUX_MAX};
    size_t count = std::size(EFFECTS) - (GameScene::IsBeyond() ? 1 : 0);   // the Beyond has its own time flux
    for (auto& [id, text] : customVars) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        if (item && std::any_of(EFFECTS, EFFECTS + count,
                                [&](EffectMetaType effect) { return item->ContainsEffect(effect); })) {
            LoadOwnedFromText(*item, text);
        }
    }
}

// A trophy is had or not; two may be won again with each run.
void CapTrophies() {
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::TROPHY || item->BigOwned() <= 1) continue;
        if (id == "tech_singularity"_id || id == "k_real_singularity"_id) continue;
        engine::LogInfo("patching trophy: {}", id);
        item->SetOwned(1);
    }
}

void LoadMainItems(SaveFile& save) {
    CheckThatItemsAreKnown(save);
    for (auto& [id, text] : save.customVars) {
        if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) LoadOwnedFromText(*item, text);
    }
    LoadItems(save.mainItems);
    // The tree shows nodes that depend on what was reached elsewhere.
    LoadItems(save.dinoItems);
    LoadItems(save.beyondItems, MetaItems::Skip);
    CapTrophies();
}

}   // namespace

// Only what is known is written. What isn't stays in the record: values of other rooms, and items that the content
// lacks at the moment.
void StoreLiveGame(SaveFile& save) {
    save.customVars.Set("saveVersion", Constants::VERSION);
    SavedValueBase::WriteAll(save.customVars);
    StoreBank(save.customVars);
    TimeManager::instance().StoreTo(save.customVars);
    for (auto& [id, item] : ItemInfo::items()) StoreItem(save, *item);
    Rooms::Call(&Room::store, save);
}

void LoadLiveGame(SaveFile& save) {
    Calculator::InvalidateGameplayCaches();
    LoadBank(save.customVars);
    SavedValueBase::ReadAll(save.customVars);
    TimeManager::instance().LoadFrom(save.customVars);
    LoadItems(save.metaVars);
    if (SaveFile::Items* own = OwnItems(save)) {
        constexpr BySimulation<MetaItems> META_ITEMS{
            .dinosaurs = MetaItems::Load, .beyond = MetaItems::Skip, .event = MetaItems::Skip};
        LoadItems(*own, *META_ITEMS);
        LoadItemsThatReachEverywhere(save.customVars);
    } else {
        LoadMainItems(save);
    }
    Rooms::Call(&Room::load, save);
}

}   // namespace game
