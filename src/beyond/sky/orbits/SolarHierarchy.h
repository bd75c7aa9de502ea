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

// Who circles whom in the solar system, by item id. A scene has one.
class SolarHierarchy final : public engine::Component {
public:
    std::string defaultObjectId;   // stands in while no body of it is focused
    std::vector<SolarEntry> solarHierarchyList;

    static SolarHierarchy* GetSolarHeirarchy() { return skyState().theSolSystem.Get(); }

    SolarRuntimeEntry* LookupSRE(std::string_view id, bool bQuiet) const;
    SolarRuntimeEntry* GetEntry(std::string_view id, bool bQuiet = false) const;   // null for a hidden one, too
    const std::vector<std::unique_ptr<SolarRuntimeEntry>>& GetAllRuntimeEntries() const { return runtimeDataList; }

    void OnCreate() override;

    // --- For tests and tools

    SolarRuntimeEntry* LookupByItemInfo(const ItemInfo& item) const;

private:
    SolarRuntimeEntry& EntryFor(const std::string& id);

    std::vector<std::unique_ptr<SolarRuntimeEntry>> runtimeDataList;
};

}   // namespace game
