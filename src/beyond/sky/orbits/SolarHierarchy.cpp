/*
 * Builds a tree of solar entries from the written list of ids and finds entries in it by id.
 * OnCreate announces this hierarchy in the sky state, creates the entries and links parents with
 * children; after that the lookups only read. The links are plain pointers into runtimeDataList,
 * which owns the entries.
 */
#include "beyond/sky/orbits/SolarHierarchy.h"

#include "engine/base/Log.h"
#include "items/ItemInfo.h"

using namespace engine;

namespace game {

void SolarHierarchy::OnCreate() {
    if (const SolarHierarchy* other = GetSolarHeirarchy()) {
        LogError("More than one solSystem SolarHeirarchy script exists and is enabled!:{}", object().name);
        // A second hierarchy stops here with no entries, and the first one stays in charge.
        return LogError("<other solar heirarchy>: {}", other->object().name);
    }
    skyState().theSolSystem = this;
    // The written bodies get their entries first, in the order of the list; ids that occur only as
    // children are added behind them.
    for (const SolarEntry& written : solarHierarchyList) EntryFor(written.thisId);
    for (const SolarEntry& written : solarHierarchyList) {
        SolarRuntimeEntry& parent = EntryFor(written.thisId);
        for (const std::string& id : written.childIds) {
            SolarRuntimeEntry& child = EntryFor(id);
            if (child.parentEntry) {
                LogWarning("WARN: sreChild already has parent! sreChild={}, oldParent={}, newParent={}", id,
                           child.parentEntry->thisId, parent.thisId);
            }
            child.parentEntry = &parent;
            parent.childEntries.push_back(&child);
        }
    }
}

SolarRuntimeEntry& SolarHierarchy::EntryFor(const std::string& id) {
    if (SolarRuntimeEntry* known = LookupSRE(id, true)) return *known;
    // Each entry has its own allocation, so references and links to it stay valid while the vector
    // grows.
    return *runtimeDataList.emplace_back(std::make_unique<SolarRuntimeEntry>(SolarRuntimeEntry{id}));
}

SolarRuntimeEntry* SolarHierarchy::LookupSRE(std::string_view id, bool bQuiet) const {
    auto found = std::ranges::find(runtimeDataList, id, &SolarRuntimeEntry::thisId);
    if (found != runtimeDataList.end()) return found->get();
    if (!bQuiet) LogWarning("Missing SRE for id: '{}'!", id);
    return nullptr;
}

SolarRuntimeEntry* SolarHierarchy::GetEntry(std::string_view id, bool bQuiet) const {
    SolarRuntimeEntry* entry = LookupSRE(id, bQuiet);
    // A hidden entry yields null without a warning, even if bQuiet is false, because LookupSRE did
    // find it.
    return entry && !entry->bHide ? entry : nullptr;
}

SolarRuntimeEntry* SolarHierarchy::LookupByItemInfo(const ItemInfo& item) const { return GetEntry(item.type); }

}   // namespace game
