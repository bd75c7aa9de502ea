#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class ItemInfo;

struct SolarEntry {
    std::string thisId;
    std::vector<std::string> childIds{};
};

struct SolarRuntimeEntry {
    std::string thisId;
    bool bHide = false;
    SolarRuntimeEntry* parentEntry = nullptr;
    std::vector<SolarRuntimeEntry*> childEntries{};
};

// Tells by item id which body circles which in the solar system. A scene has one hierarchy.
class SolarHierarchy final : public engine::Component {
public:
    std::string defaultObjectId;   // used while no body of the hierarchy is in focus
    std::vector<SolarEntry> solarHierarchyList;

    static SolarHierarchy* GetSolarHeirarchy() { return skyState().theSolSystem.Get(); }

    SolarRuntimeEntry* LookupSRE(std::string_view id, bool bQuiet) const;
    SolarRuntimeEntry* GetEntry(std::string_view id, bool bQuiet = false) const;   // null also for a hidden entry
    const std::vector<std::unique_ptr<SolarRuntimeEntry>>& GetAllRuntimeEntries() const { return runtimeDataList; }

    void OnCreate() override;

    // --- For tests and tools

    SolarRuntimeEntry* LookupByItemInfo(const ItemInfo& item) const;

private:
    SolarRuntimeEntry& EntryFor(const std::string& id);

    std::vector<std::unique_ptr<SolarRuntimeEntry>> runtimeDataList;
};

}   // namespace game
