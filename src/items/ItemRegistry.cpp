/*
 * Owns the item records and finds them by id. Two maps of plain pointers, one for regular items
 * and one for synthetic ones, point into vectors that own the records. Registering adds a record
 * first and its pointer second; cleaning empties the maps and sets the records aside, so pointers
 * that a scene still holds stay valid.
 */
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "items/ItemCaches.h"
#include "items/SyntheticItems.h"

namespace game {

using engine::Ref;

namespace {

constexpr const char* ITEM_ERROR = "item_error";

using Records = std::vector<std::unique_ptr<ItemInfo>>;

// Records that were taken out of the registry, and the scene that may still show them.
struct Retired {
    Ref<engine::Scene> scene;
    Records records;
};

struct Registry {
    engine::OrderedMap<std::string, ItemInfo*> items, synthetics;
    Records records, syntheticRecords;
    std::vector<Retired> retired;

    // Batches whose scene is gone are freed first, then the current records become a new batch.
    // Moving the owning pointers doesn't move the items, so their addresses stay the same. Without
    // an active scene, the batch is freed at the next call.
    void Retire(Records& records) {
        std::erase_if(retired, [](const Retired& batch) { return !batch.scene; });
        if (!records.empty()) retired.push_back({engine::world().Active(), std::exchange(records, {})});
    }
};

Registry& registry() {
    static Registry registry;
    return registry;
}

// A listener that fails must not keep the registry from being cleaned.
void TellOfCleaning() {
    try {
        ItemInfo::CleanListeners.Raise();
    } catch (const std::exception& error) {
        engine::LogError("{}", error.what());
    }
}

// Has to run before the new id is set in a map, or it would report every id.
void ReportUsedId(const std::string& id) {
    if (registry().items.Has(id) || registry().synthetics.Has(id))
        engine::LogInfo("Key already used (in synthetics): {}", id);
}

}   // namespace

const engine::OrderedMap<std::string, ItemInfo*>& ItemInfo::items() { return registry().items; }

ItemInfo* ItemInfo::FindItemOrNull(std::string_view id) {
    ItemInfo** found = registry().items.Find(id);
    return found ? *found : nullptr;
}

// Never fails: an unknown id leads to a registered error item, else to the synthetic one, which is
// made when first needed and again after a cleaning that dropped it.
ItemInfo& ItemInfo::FindItem(std::string_view id) {
    if (ItemInfo* found = FindItemOrNull(id)) return *found;
    ItemInfo* error = FindItemOrNull(ITEM_ERROR);
    if (!error)
        error = registry().synthetics.Has(ITEM_ERROR) ? *registry().synthetics.Find(ITEM_ERROR)
                                                      : &MakeSynthetic(ITEM_ERROR);
    // All unknown ids share this item, so what was changed in it is undone.
    static_cast<ItemState&>(*error) = {};
    return *error;
}

const engine::OrderedMap<std::string, ItemInfo*>& SyntheticItems() { return registry().synthetics; }

ItemInfo& ItemInfo::FindItemIncludingSynthetics(std::string_view id) {
    ItemInfo** synthetic = registry().synthetics.Find(id);
    return synthetic ? **synthetic : FindItem(id);
}

ItemInfo& ItemInfo::RegisterMe(ItemDefinition definition) {
    ItemInfo& item = *registry().records.emplace_back(std::make_unique<ItemInfo>(std::move(definition)));
    if (FindItemOrNull(item.type)) engine::LogInfo("Key already used, different iteminfo: {}", item.type);
    ReportUsedId(item.type);
    registry().items.Set(item.type, &item);
    ++registryVersion;
    return item;
}

ItemInfo& ItemInfo::MakeSynthetic(std::string id, const ItemInfo* copyStuffFrom) {
    ItemDefinition definition;
    if (copyStuffFrom) {
        definition.displayType = copyStuffFrom->UseDisplayType();
        definition.category = copyStuffFrom->category;
        definition.nodeType = copyStuffFrom->nodeType;
        definition.baseCost = copyStuffFrom->baseCost;
        definition.baseIncomeRate = copyStuffFrom->baseIncomeRate;
        definition.spriteIndex = copyStuffFrom->spriteIndex;
        definition.spriteReference = copyStuffFrom->spriteReference;
        // The synthetic starts with the amount that its source owns at this moment.
        definition.startOwned = copyStuffFrom->bigOwned;
    }
    if (id == ITEM_ERROR) definition.startOwned = -1;   // the error item meets no need, not even one of 0
    // The id is moved away here, so the comparison with it has to come before.
    definition.type = std::move(id);
    ItemInfo& item = *registry().syntheticRecords.emplace_back(std::make_unique<ItemInfo>(std::move(definition)));
    item.isSynthetic = true;
    if (copyStuffFrom) {
        // InvalidateCaches resets the instance caches of regular items only, so its loop leaves
        // these copied figures alone.
        item.caches->incomeRate = copyStuffFrom->readIncomeRate();
        item.caches->incomeMultiplier = copyStuffFrom->readIncomeMultiplier();
    }
    ReportUsedId(item.type);
    registry().synthetics.Set(item.type, &item);
    return item;
}

// The maps are emptied before the records retire, so no lookup can find a retired item. Listeners
// are told last and see the registry already cleaned.
void ItemInfo::Clean(bool preserveSynthetics) {
    registry().items.Clear();
    registry().Retire(registry().records);
    if (!preserveSynthetics) {
        registry().synthetics.Clear();
        registry().Retire(registry().syntheticRecords);
    }
    ++registryVersion;
    ++cleaningCount;
    TellOfCleaning();
}

void ItemInfo::InvalidateCaches() {
    ++cleaningCount;
    TellOfCleaning();
    for (auto& [id, item] : registry().items) item->OnResetInstanceCaches();
}

}   // namespace game
