#pragma once

#include "save/SaveFile.h"
#include "save/tools/TaskLog.h"

// What differs between two records, entry by entry: it shows what a migration or a repair has done.
namespace game::SaveFileParserUtil {

enum class SaveFieldDiff : int {
    Error = -1,
    Same,
    Different,
    AddedInA,
    AddedInB,
    DefaultValued,   // both records have the values of a new record
    DefaultValueAddedInA,
    DefaultValueAddedInB,
};

// Which sections are compared.
inline constexpr int SaveDiffMask_Meta = 1, SaveDiffMask_Main = 2, SaveDiffMask_Dino = 4, SaveDiffMask_Beyond = 8,
                     SaveDiffMask_Event = 16, SaveDiffMask_Misc = 32, SaveDiffMask_All = -1;
constexpr bool CheckMaskHas(int mask, int findAllBits) { return (mask & findAllBits) == findAllBits; }

inline constexpr const char* SaveDiff_Version = "0.0.01";

// How many entries there are of each class.
class Histogram {
public:
    void Increment(SaveFieldDiff key) { ++counts[key]; }
    void Write(SaveFieldDiff key, int value) { counts[key] = value; }
    int Read(SaveFieldDiff key) const { return counts.contains(key) ? counts.at(key) : 0; }
    std::string RowsToString(std::string_view delim, bool bExcludeZeros) const;   // "Same: 3, Different: 1, "

private:
    std::map<SaveFieldDiff, int> counts;
};

struct SaveDiff {
    template <class T>
    struct Entry {
        SaveFieldDiff kind = SaveFieldDiff::Error;
        std::optional<T> a, b;
    };
    template <class T>
    using Entries = engine::OrderedMap<std::string, Entry<T>>;

    std::string friendlyNameA, friendlyNameB;
    int filterMask = 0;
    bool valid = false;   // there were two records to compare
    TaskLog log;          // the report; it passes over what is the same, or only a default

    Histogram counts;
    int numTotal = 0;
    int CountDifferences() const;   // what the report lists

    Entries<ItemSaveData> metaVars, mainItems, dinoItems, beyondItems, eventItems;
    Entries<std::string> customVars;
    Entries<GameTimer> timers;
    Entries<int32_t> stateVars;
    std::vector<Entry<RankSaveData>> mainRanks, dinoRanks, beyondRanks, eventRanks;   // paired by their place

    void HandleSFD(SaveFieldDiff kind);
    void LogTotals();
};

// With `mirror` the report goes to the program's log while it is written.
SaveDiff ComputeSaveDiff(const SaveFile& saveA, const SaveFile& saveB, int filterMask = SaveDiffMask_All,
                         bool mirror = false, std::string friendlyNameA = "", std::string friendlyNameB = "");
// A file without a friendly name goes by its path.
SaveDiff CompareSaveFiles(const std::filesystem::path& saveFileA, const std::filesystem::path& saveFileB,
                          int filterMask = SaveDiffMask_All, bool mirror = false, std::string friendlyNameA = "",
                          std::string friendlyNameB = "");
SaveDiff CompareSaveSlots(int slotA, int slotB, int filterMask = SaveDiffMask_All, bool mirror = false);

}   // namespace game::SaveFileParserUtil
