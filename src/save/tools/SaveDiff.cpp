/*
 * Compares two saves section by section and writes a report of what differs. ComputeSaveDiff logs
 * what the two saves are, and CompareSections then picks the sections by mask and passes each to
 * the ComputeDiff for maps or for ranks. These pair up the entries, let Classify judge each pair
 * and hand the verdict to a Section, which counts it, logs it if it matters and returns the entry
 * to be kept. The counts gather in the SaveDiff, so the totals must be logged last.
 */
#include "save/tools/SaveDiff.h"

#include "core/Constants.h"
#include "core/TimeStamp.h"
#include "engine/base/EnumNames.h"
#include "save/SaveFileIO.h"
#include "save/tools/SaveHashes.h"
#include "save/tools/SaveKeys.h"
#include "save/tools/SchemaJson.h"

using namespace engine;

namespace game::SaveFileParserUtil {

using enum SaveFieldDiff;

namespace {

// The order of the rows in a report. A kind left out here would vanish from them, and the order of
// the map would put Error first, as its value is -1.
constexpr SaveFieldDiff CannonicalSFDOrdering[] = {
    Same, DefaultValued, DefaultValueAddedInA, DefaultValueAddedInB, Different, AddedInA, AddedInB, Error};

std::string_view NameOfClass(SaveFieldDiff kind) { return kind == Error ? "Error" : NameOf(kind); }

// -- What counts as the same, as a default, and how it is written

template <class T>
bool AreSame(const T& a, const T& b) {
    return a == b;
}
// The level of automation doesn't count.
bool AreSame(const ItemSaveData& a, const ItemSaveData& b) {
    return a.bigOwned == b.bigOwned && a.progress == b.progress && a.dVar1 == b.dVar1 && a.dVars == b.dVars;
}
// A timer of the running game also knows how far the clock was ahead; files don't.
bool AreSame(const GameTimer& a, const GameTimer& b) { return a.startTime == b.startTime && a.duration == b.duration; }

template <class T>
bool IsDefault(const T& value) {
    // Goes through AreSame, so an item that differs from a new one just in its automation is still
    // a default. An overload for a further type must stand above the templates that call it.
    return AreSame(value, T());
}
// These spellings alone count as zero; "0.00" is a value like any other.
bool IsDefault(const std::string& text) { return text.empty() || text == "0" || text == "0.0"; }

template <class T>
std::string TextOf(const T& value) {
    return SchemaJson::Write(value).ToString();
}
std::string TextOf(const std::string& text) { return text; }
std::string TextOf(const GameTimer& timer) {
    return fmt::format("{{{}, {}}}", WriteTimeStamp(timer.startTime), DurationText(timer.duration));
}

template <class T>
SaveFieldDiff Classify(const T* a, const T* b) {
    // At least one of the two must be there, as a missing b means that a is read.
    if (!b) return IsDefault(*a) ? DefaultValueAddedInA : AddedInA;
    if (!a) return IsDefault(*b) ? DefaultValueAddedInB : AddedInB;
    // Sameness is tested before the default, so "0" against an empty text is Different although
    // both are defaults. Once the two are the same, looking at a is enough.
    return !AreSame(*a, *b) ? Different : IsDefault(*a) ? DefaultValued : Same;
}

// Counts and reports the entries of one section.
class Section {
public:
    Section(SaveDiff& diff, const char* form, const char* prefix) : diff(diff), prefix(prefix) {
        diff.log.Log(fmt::format("IN {} {}", form, prefix));
    }

    template <class T>
    SaveDiff::Entry<T> Add(std::string_view key, SaveFieldDiff kind, const T* a, const T* b) {
        // Each entry is counted twice, for the totals of the whole diff and for the closing line
        // of this section.
        diff.HandleSFD(kind);
        counts.Increment(kind);
        // The same three kinds that CountDifferences adds up; the others are counted without a
        // line of their own.
        if (kind == Different || kind == AddedInA || kind == AddedInB) {
            constexpr const char* LACKING = std::is_arithmetic_v<T> ? "0" : "null";
            diff.log.Log(fmt::format("\t{}: {}", key, NameOfClass(kind)));
            diff.log.Log("\t\tA = " + (a ? TextOf(*a) : LACKING));
            diff.log.Log("\t\tB = " + (b ? TextOf(*b) : LACKING));
        }
        // The entry holds copies, so a SaveDiff can outlive the saves it was made from.
        return {kind, a ? std::optional(*a) : std::nullopt, b ? std::optional(*b) : std::nullopt};
    }

    void End(size_t countA, size_t countB) {
        diff.log.Log(fmt::format("{} a.Count = {}, b.Count={}", prefix, countA, countB));
        diff.log.Log(fmt::format("{} counts: {}", prefix, counts.RowsToString(", ", true)));
    }

private:
    SaveDiff& diff;
    const char* prefix;
    Histogram counts;
};

template <class T>
SaveDiff::Entries<T> ComputeDiff(SaveDiff& diff, const char* prefix, const OrderedMap<std::string, T>& a,
                                 const OrderedMap<std::string, T>& b) {
    Section section(diff, "Dict", prefix);
    SaveDiff::Entries<T> entries;
    auto add = [&](const std::string& key, const T* inA, const T* inB) {
        entries.Set(key, section.Add(key, Classify(inA, inB), inA, inB));
    };
    // With x and y in a, and y and z in b, this pass handles x and y and the next one z alone.
    // Without the test there, y would be counted twice.
    for (const auto& [key, value] : a) add(key, &value, b.Find(key));
    for (const auto& [key, value] : b) {
        if (!a.Has(key)) add(key, nullptr, &value);
    }
    section.End(a.Size(), b.Size());
    return entries;
}

std::vector<SaveDiff::Entry<RankSaveData>> ComputeDiff(SaveDiff& diff, const char* prefix, const SaveFile::Ranks& a,
                                                       const SaveFile::Ranks& b) {
    Section section(diff, "List", prefix);
    std::vector<SaveDiff::Entry<RankSaveData>> entries;
    // Ranks have no key and are paired by index. If b lacks the first of three ranks, [0] and [1]
    // compare shifted neighbours and [2] counts as present in a alone.
    for (size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
        const RankSaveData *inA = i < a.size() ? &a[i] : nullptr, *inB = i < b.size() ? &b[i] : nullptr;
        SaveFieldDiff kind = Classify(inA, inB);
        // A rank that is at its default in both saves counts as Same here; one that just one save
        // has keeps its default kind.
        entries.push_back(section.Add(fmt::format("[{}]", i), kind == DefaultValued ? Same : kind, inA, inB));
    }
    section.End(a.size(), b.size());
    return entries;
}

void Introduce(TaskLog& log, char letter, const std::string& friendlyName, const SaveFile& save) {
    log.Log(fmt::format("Save {}:", letter));
    if (!friendlyName.empty()) log.Log("\tFriendlyName: " + friendlyName);
    log.Log("\tSHA256: " + SaveFileIO::GenerateSHA256Hash(save));
    log.Log("\tVersion: " + TryGetSaveFileVersion(save));
}

void CompareSections(SaveDiff& diff, const SaveFile& a, const SaveFile& b) {
    auto section = [&](int bit, const char* name, auto SaveFile::* part, auto SaveDiff::* entries) {
        // The type of the member pointers selects the ComputeDiff for maps or for ranks. A mask of
        // 3 compares the meta and main sections; the others keep empty entries and add nothing to
        // the totals.
        if (CheckMaskHas(diff.filterMask, bit)) diff.*entries = ComputeDiff(diff, name, a.*part, b.*part);
    };
    section(SaveDiffMask_Meta, "metaVars", &SaveFile::metaVars, &SaveDiff::metaVars);
    section(SaveDiffMask_Meta, "customVars", &SaveFile::customVars, &SaveDiff::customVars);
    section(SaveDiffMask_Main, "mainItems", &SaveFile::mainItems, &SaveDiff::mainItems);
    section(SaveDiffMask_Main, "mainRanks", &SaveFile::mainRanks, &SaveDiff::mainRanks);
    section(SaveDiffMask_Dino, "dinoItems", &SaveFile::dinoItems, &SaveDiff::dinoItems);
    section(SaveDiffMask_Dino, "dinoRanks", &SaveFile::dinoRanks, &SaveDiff::dinoRanks);
    section(SaveDiffMask_Beyond, "beyondItems", &SaveFile::beyondItems, &SaveDiff::beyondItems);
    section(SaveDiffMask_Beyond, "beyondRanks", &SaveFile::beyondRanks, &SaveDiff::beyondRanks);
    section(SaveDiffMask_Event, "eventItems", &SaveFile::eventItems, &SaveDiff::eventItems);
    section(SaveDiffMask_Event, "eventRanks", &SaveFile::eventRanks, &SaveDiff::eventRanks);
    section(SaveDiffMask_Misc, "timers", &SaveFile::timers, &SaveDiff::timers);
    section(SaveDiffMask_Misc, "stateVars", &SaveFile::stateVars, &SaveDiff::stateVars);
}

}   // namespace

std::string Histogram::RowsToString(std::string_view delim, bool bExcludeZeros) const {
    std::string rows;
    for (SaveFieldDiff kind : CannonicalSFDOrdering) {
        if (Read(kind) > 0 || !bExcludeZeros) rows += fmt::format("{}: {}{}", NameOfClass(kind), Read(kind), delim);
    }
    return rows;
}

// Entries that one save lacks and the other holds at a default are left out, so 0 does not mean
// that both saves have the same keys.
int SaveDiff::CountDifferences() const {
    return counts.Read(Different) + counts.Read(AddedInA) + counts.Read(AddedInB);
}

void SaveDiff::HandleSFD(SaveFieldDiff kind) {
    ++numTotal;
    counts.Increment(kind);
}

void SaveDiff::LogTotals() {
    // The figures add up: total = same + defaulted_total + allDiff + error, for example 10 = 5 + 2
    // + 3 + 0.
    int defaultSame = counts.Read(DefaultValued), defaultInA = counts.Read(DefaultValueAddedInA),
        defaultInB = counts.Read(DefaultValueAddedInB);
    log.Log(fmt::format(
        "Totals: {}, same={}, defaulted_total={}, default_same={}, defaultAddedInA={}, "
        "defaultAddedInB={}, allDiff={}, diff={}, addedA={}, addedB={}, error={}",
        numTotal, counts.Read(Same), defaultSame + defaultInA + defaultInB, defaultSame, defaultInA, defaultInB,
        CountDifferences(), counts.Read(Different), counts.Read(AddedInA), counts.Read(AddedInB), counts.Read(Error)));
}

SaveDiff ComputeSaveDiff(const SaveFile& saveA, const SaveFile& saveB, int filterMask, bool mirror,
                         std::string friendlyNameA, std::string friendlyNameB) {
    // The names are moved out of the parameters, so the lines below must take them from diff.
    SaveDiff diff{.friendlyNameA = std::move(friendlyNameA),
                  .friendlyNameB = std::move(friendlyNameB),
                  .filterMask = filterMask,
                  .valid = true};
    // Set before the first line is logged, so that the mirrored report has its beginning too.
    diff.log.SetMirrorToEngineLog(mirror);
    diff.log.Log(fmt::format("Save Diff - version {}", SaveDiff_Version));
    diff.log.Log(fmt::format("Running VERSION: {}", Constants::VERSION));
    diff.log.Log(fmt::format("DateTime: {} (UTC)", WriteTimeStamp(clocks().Utc())));
    // The cast shows the mask for all sections, -1, as 0xffffffff.
    diff.log.Log(fmt::format("FilterMask: 0x{:x}", uint32_t(filterMask)));
    Introduce(diff.log, 'A', diff.friendlyNameA, saveA);
    Introduce(diff.log, 'B', diff.friendlyNameB, saveB);
    CompareSections(diff, saveA, saveB);
    diff.LogTotals();
    diff.log.LogCounts();
    return diff;
}

SaveDiff CompareSaveFiles(const std::filesystem::path& saveFileA, const std::filesystem::path& saveFileB,
                          int filterMask, bool mirror, std::string friendlyNameA, std::string friendlyNameB) {
    using namespace SaveFileIO;
    // Both files are read before either result is looked at, so the message can tell about both.
    ReadSave a = ReadSaveFileFromFilename(saveFileA), b = ReadSaveFileFromFilename(saveFileB);
    if (a.result == LoadResult::Success && b.result == LoadResult::Success) {
        return ComputeSaveDiff(a.save, b.save, filterMask, mirror,
                               friendlyNameA.empty() ? saveFileA.string() : friendlyNameA,
                               friendlyNameB.empty() ? saveFileB.string() : friendlyNameB);
    }
    std::string text = fmt::format("A or B failed to be read! lrA={}, lrB={}", NameOf(a.result), NameOf(b.result));
    if (!a.error.empty()) text += fmt::format("\nErrA = {}\n\n", a.error);
    if (!b.error.empty()) text += fmt::format("\nErrB = {}\n\n", b.error);
    // Stays at valid = false with all counts 0. CountDifferences gives 0 here as well, so a caller
    // has to look at valid to tell a failure from equal saves.
    SaveDiff diff;
    // A failure goes to the engine's log even if the caller asked for no mirror.
    diff.log.SetMirrorToEngineLog(true);
    diff.log.LogError(text);
    return diff;
}

SaveDiff CompareSaveSlots(int slotA, int slotB, int filterMask, bool mirror) {
    // No friendly names are passed, so the report names each slot by the path of its file.
    return CompareSaveFiles(SaveFileIO::GetSaveSlotFilename(slotA), SaveFileIO::GetSaveSlotFilename(slotB), filterMask,
                            mirror);
}

}   // namespace game::SaveFileParserUtil
