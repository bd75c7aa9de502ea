#pragma once

#include "save/SaveFile.h"

namespace game {

// Copies of parts of a save, without the entries that a filter rejects. Without a filter all are copied.
namespace SaveFilterUtil {

inline constexpr bool Reject = true, Accept = false;

template <class Value>
engine::OrderedMap<std::string, Value> FilteredCopy(const engine::OrderedMap<std::string, Value>& source,
                                                    bool (*filter)(const std::string& key)) {
    engine::OrderedMap<std::string, Value> copy;
    for (const auto& [key, value] : source)
        if (!filter || filter(key) == Accept) copy.Set(key, value);
    return copy;
}

// --- For tests and tools

// Whole ranks that a filter rejects are left out, and of the others the missions that the second filter rejects.
SaveFile::Ranks FilteredRankSDListCopy(const SaveFile::Ranks& source, bool (*filterFunc)(const RankSaveData& rank),
                                       bool (*filterMissionFunc)(const RankSaveData& rank,
                                                                 const MissionSaveData& mission) = nullptr);

}   // namespace SaveFilterUtil

// What remains of a save when the main simulation and its reality engine begin anew: Varadodiz and what it bought,
// achievements, statistics, and the other simulations. It asks the registry of the main simulation what an item is.
namespace LegacyProtocolConversion {

SaveFile DoActualLegacyProtocolConversion(const SaveFile& fromSave);

}   // namespace LegacyProtocolConversion

}   // namespace game
