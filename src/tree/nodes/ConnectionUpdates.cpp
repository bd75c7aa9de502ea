/*
 * Notes requests for updates and works them off together when Handle is called. A request for
 * everything outranks those for single items, which are then dropped. Otherwise Handle spreads
 * each request to related items, using a table made from the registry.
 */
#include "tree/nodes/ConnectionUpdates.h"

#include "engine/base/Lasting.h"
#include "items/ItemInfo.h"

using namespace engine;

namespace game {

namespace {

Lasting<bool> isAllQueued = false;
std::vector<Ref<ItemInfo>> queued;

// For each item the items that it requires or that require it, in the order of the registry.
const std::vector<ItemInfo*>& RelationsOf(ItemInfo& item) {
    static std::unordered_map<ItemInfo*, std::vector<ItemInfo*>> relations;
    static int64_t madeFor = 0;
    // The table is rebuilt only after the registry's version changes. If A requires B, the lists
    // of both hold A and B.
    if (std::exchange(madeFor, ItemInfo::RegistryVersion()) != madeFor) {
        relations.clear();
        auto add = [](std::vector<ItemInfo*>& list, ItemInfo* related) {
            if (std::ranges::find(list, related) == list.end()) list.push_back(related);
        };
        for (auto& [id, one] : ItemInfo::items()) {
            add(relations[one], one);
            for (auto& requirement : one->reqInfos()) {
                if (!requirement.reqInfo || requirement.reqInfo->IsErrorItem()) continue;
                add(relations[one], requirement.reqInfo.Get());
                add(relations[requirement.reqInfo.Get()], one);
            }
        }
    }
    return relations[&item];
}

}   // namespace

void ConnectionUpdates::TriggerUpdateConnections(ItemInfo& forInfo) {
    if (!isAllQueued) queued.push_back(forInfo);
}

void ConnectionUpdates::TriggerUpdateAll() { isAllQueued = true; }

void ConnectionUpdates::Handle(const std::function<void(ItemInfo&)>& update, const std::function<void()>& updateAll) {
    // Both notes are cleared before a callback runs, so what a callback requests waits for the
    // next call.
    std::vector<Ref<ItemInfo>> items = std::exchange(queued, {});
    if (std::exchange(*isAllQueued, false)) return updateAll();
    std::unordered_set<ItemInfo*> updated;
    for (auto& item : items) {
        if (!item) continue;
        for (ItemInfo* related : RelationsOf(*item)) {
            // With A and B both queued, each turns up twice but is updated once.
            if (updated.insert(related).second) update(*related);
        }
    }
}

}   // namespace game
