/*
 * Turns a save record, or a save file on disk, into texts that show its keys, values, version and
 * play time. ForEachKey is the shared walk over the keyed sections: the key log and
 * ExtractSaveKeys use it, and DiffKeys compares two results of the latter. The values are printed
 * through Section, which asks a small function for the text of each entry and counts the texts
 * that aren't empty. The functions that take a path load the record first and then look up one
 * entry of customVars.
 */
#include "save/tools/SaveKeys.h"

#include "core/TimeStamp.h"
#include "engine/system/Application.h"
#include "save/SaveFileIO.h"
#include "save/SaveTexts.h"
#include "save/tools/SaveHashes.h"

using namespace engine;

namespace game::SaveFileParserUtil {

namespace {

// The walk has a fixed order, and ExtractSaveKeys depends on it: the section visited first is the
// one that its warnings call "also in". Ranks are lists without keys, so they have no place here.
// A new keyed section must be added below, or it will be absent from key logs and diffs alike.
void ForEachKey(const SaveFile& save, const std::function<void(const char* label, const std::string& key)>& visit) {
    auto section = [&](const char* label, const auto& map) {
        for (const auto& entry : map) visit(label, entry.first);
    };
    section("CustomVar", save.customVars);
    section("mainItems", save.mainItems);
    section("dinoItems", save.dinoItems);
    section("beyondItems", save.beyondItems);
    section("eventItems", save.eventItems);
    section("metaVars", save.metaVars);
    section("timers", save.timers);
    section("stateVars", save.stateVars);
}

// `describe` answers the lines of an entry, and none for one that is zero. A section without lines is left out.
template <class Entries, class Describe>
std::string Section(std::string_view heading, std::string_view countLabel, const Entries& entries, Describe describe) {
    std::string lines;
    int count = 0;
    for (const auto& entry : entries) {
        std::string text = describe(entry);
        // Adds 1 for a text that isn't empty, so the total is of printed entries, not of all:
        // three items of which one is zero give 2.
        count += !text.empty();
        lines += text;
    }
    return count == 0 ? "" : fmt::format("\t{}: \n{}\t{}: {}\n", heading, lines, countLabel, count);
}

// An item is left out only if its owned amount, dVar1, progress and all dVars are zero. One with
// nothing owned but dVars of {0, 3} is still printed. An empty dVars counts as all zero, and shows
// as "<null>" if another field keeps the item in. 17 significant digits are enough to tell any two
// doubles apart.
std::string Debug_AccumISD(const SaveFile::Items& items, std::string_view caption) {
    return Section(caption, fmt::format("{}: num items", caption), items, [](const auto& entry) -> std::string {
        const auto& [key, item] = entry;
        if (item.bigOwned.IsZero() && Debug_IsZero(item.dVar1) && Debug_IsZero(item.progress) &&
            std::ranges::all_of(item.dVars, Debug_IsZero))
            return "";
        return fmt::format("\t\t{}: owned: {:.17G} E {}, dvar1: {:.17G}, progress: {:.17G}dvars={}\n", key,
                           item.bigOwned.Mantissa(), item.bigOwned.Exponent(), item.dVar1, item.progress,
                           item.dVars.empty() ? "<null>" : fmt::format("{{ {} }}", fmt::join(item.dVars, ", ")));
    });
}

std::string Debug_AccumRSD(const SaveFile::Ranks& ranks, std::string_view caption) {
    return Section(caption, fmt::format("num {}", caption), ranks, [](const RankSaveData& rank) -> std::string {
        // A mission counts as zero only if it equals one that is inactive and has the defaults in
        // its other fields.
        auto isZero = [](const MissionSaveData& mission) { return mission == MissionSaveData{.active = false}; };
        // A rank without missions passes the all_of test, so its two counters alone decide. Once a
        // rank is printed, all its missions are, zero ones included, which keeps their positions
        // readable.
        if (rank.completed == 0 && rank.collected == 0 && std::ranges::all_of(rank.missions, isZero)) return "";
        std::string text = fmt::format("\t\tRSD: #Completed {}, #Collected {}\n\t\t\tMissions={}\n", rank.completed,
                                       rank.collected, rank.missions.empty() ? "<zero missions>" : "");
        for (const MissionSaveData& mission : rank.missions) {
            text += fmt::format(
                "\t\t\t\tm Active? {}, Completed? {}, Collected? {}, Earned: {:.17G}"
                "Stardust/s: {}TimeToComplete: {:.17G}\n",
                SaveText(mission.active), SaveText(mission.complete), SaveText(mission.collected), mission.earned,
                Debug_FormatBD(mission.stardustPerSec), mission.timeToComplete);
        }
        return text + "\n";
    });
}

}   // namespace

std::string TryGetSaveFileVersion(const SaveFile& save) {
    const std::string* version = save.customVars.Find("saveVersion");
    if (!version) return "<Save Version Key not found in SaveFile object>";
    return version->empty() ? "<null or empty version string found in SaveFile>" : *version;
}

// -- The record's keys

TaskLog LogSourceOfKeys(const SaveFile& save) {
    TaskLog log;
    log.Log("save hash: " + SaveFileIO::GenerateSHA256Hash(save));
    ForEachKey(save, [&](const char* label, const std::string& key) { log.Log(fmt::format("{}: {}", label, key)); });
    return log;
}

// The title becomes part of the file name: "before" gives "Keys_before.txt". A failed write is
// logged here, so a caller needs the result only to decide how to go on.
bool WriteSaveKeys(const SaveFile& save, std::string_view fileTitle) {
    auto file = engine::application().dataFolder / fmt::format("Keys_{}.txt", fileTitle);
    if (LogSourceOfKeys(save).WriteToFile(file)) return true;
    engine::LogError("failed to write {} from save!", fileTitle);
    return false;
}

KeySet ExtractSaveKeys(const SaveFile& save, std::vector<std::string>* duplicates) {
    KeySet keys;
    // The views point at the keys inside the record instead of copying them, so the record must
    // not change during the walk.
    std::unordered_map<std::string_view, const char*> firstLabels;
    ForEachKey(save, [&](const char* label, const std::string& key) {
        // try_emplace leaves an existing entry alone, so the label stays that of the first
        // section. A key in mainItems, eventItems and timers gives two warnings, for eventItems
        // and for timers, and both name mainItems as the other place.
        auto [first, isNew] = firstLabels.try_emplace(key, label);
        if (!isNew && duplicates)
            duplicates->push_back(fmt::format("duplicate key in {}: {}, also in {}", label, key, first->second));
        // The section is part of the stored key: "gold" in mainItems becomes "gold:mainItems".
        // This keeps a key that stands in two sections as two entries, and makes a move to
        // eventItems look like a loss in DiffKeys.
        keys.Set(key + ":" + label, label);
    });
    return keys;
}

KeySet DiffKeys(const SaveFile& saveBefore, const SaveFile& saveAfter, std::vector<std::string>* duplicates) {
    // Both records add to the same list of warnings, so a key that is doubled before and after is
    // reported twice with the same text. Keys found only in the later record aren't reported at
    // all.
    KeySet before = ExtractSaveKeys(saveBefore, duplicates), after = ExtractSaveKeys(saveAfter, duplicates), lost;
    for (const auto& [key, label] : before) {
        if (!after.Has(key)) lost.Set(key, label);
    }
    return lost;
}

bool LogDiffKeysToFile(const std::filesystem::path& logFilename, const SaveFile& saveBefore, const SaveFile& saveAfter,
                       std::string_view friendlyBefore, std::string_view friendlyAfter, bool logDuplicateKeys) {
    TaskLog log;
    auto introduce = [&](const char* heading, std::string_view name, const SaveFile& save) {
        log.Log(heading);
        if (!name.empty()) log.Log(fmt::format("\tFriendly Name: {}", name));
        log.Log("\tSHA256: " + SaveFileIO::GenerateSHA256Hash(save));
    };
    log.Log("Logging KeyDiffs");
    introduce("saveBefore: ", friendlyBefore, saveBefore);
    introduce("saveAfter: ", friendlyAfter, saveAfter);

    std::vector<std::string> duplicates;
    // The null pointer switches the collecting off. The list then stays empty, and the whole block
    // of warnings below writes nothing.
    KeySet lost = DiffKeys(saveBefore, saveAfter, logDuplicateKeys ? &duplicates : nullptr);
    log.Log(fmt::format("# removed keys: {}", lost.Size()));
    // Takes the section off the stored key again, so "gold:mainItems" is logged as "mainItems:
    // gold".
    for (const auto& [key, label] : lost) log.Log(fmt::format("{}: {}", label, key.substr(0, key.find(':'))));

    if (!duplicates.empty()) {
        log.Log(std::string(37, '='));
        log.LogError("Duplicate Key Warnings:");
    }
    // Drops the repeats that arise when both records have the same duplicate. The set holds views
    // into the list of warnings, which must therefore not change from here on.
    std::set<std::string_view> told;
    for (const std::string& warning : duplicates) {
        if (told.insert(warning).second) log.LogError("\t" + warning);
    }
    return log.WriteToFile(logFilename);
}

// -- The record's values

void Debug_PrintNonZeroFields(const SaveFile& save, std::string_view customDebugTag) {
    // All sections are gathered in one text and logged by a single call, so lines from elsewhere
    // don't get in between.
    std::string text = fmt::format("SAVEDEBUG: debug nz - '{}' - for save: \n", customDebugTag);
    text += Section("customVars", "num custom vars nz", save.customVars, [](const auto& entry) {
        const auto& [key, value] = entry;
        // The values are texts, and only an empty one or exactly "0" is left out. "0.0" is still
        // printed.
        return value.empty() || value == "0" ? "" : fmt::format("\t\t{}: '{}'\n", key, value);
    });
    text += Debug_AccumISD(save.mainItems, "mainItems") + Debug_AccumRSD(save.mainRanks, "mainRanks");
    text += Debug_AccumISD(save.dinoItems, "dinoItems") + Debug_AccumRSD(save.dinoRanks, "dinoRanks");
    text += Debug_AccumISD(save.beyondItems, "beyondItems") + Debug_AccumRSD(save.beyondRanks, "beyondRanks");
    text += Debug_AccumISD(save.eventItems, "eventItems") + Debug_AccumRSD(save.eventRanks, "eventRanks");
    text += Debug_AccumISD(save.metaVars, "metaVars");
    text += Section("stateVars", "num stateVars", save.stateVars, [](const auto& entry) {
        return entry.second == 0 ? "" : fmt::format("\t\t{}: {}\n", entry.first, entry.second);
    });
    text += Section("GameTimers", "num gametimers", save.timers, [](const auto& entry) -> std::string {
        const auto& [key, timer] = entry;
        // Both parts must be zero for a timer to be left out. One that starts at the Unix epoch
        // but has a duration is printed.
        if (timer == GameTimer{TimePoint::UnixSeconds(0), {}}) return "";
        return fmt::format("\t\tT: '{}': start:{}, duration: {}\n", key, WriteTimeStamp(timer.startTime),
                           DurationText(timer.duration));
    });
    WriteLog(LogLevel::Error, std::move(text));   // an error, to stand out from the rest
}

std::string PrintSaveStatus(const SaveFile& save) {
    std::string text = "~~~ PRINT OUT \n";
    for (const auto& [key, value] : save.customVars) text += fmt::format("{} {}\n", key, value);
    WriteLog(LogLevel::Info, text);
    return text;
}

// A failed read is logged, while a missing file passes without a word here. Neither returns early:
// the lookup decides, and without an entry the answer is the lowest tick count, which can't be
// mistaken for a play time of zero. The stored text becomes a number first and then a duration;
// both conversions are given the entry's name.
Duration GetPlayTimeFromFile(const std::filesystem::path& path) {
    constexpr const char* PLAYED = "totalTimePlayed";
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveFileFromFilename(path);
    if (read.result == SaveFileIO::LoadResult::Failed)
        engine::LogError("ERROR: Could not deserialize file: {}", read.error);
    const std::string* seconds = read.save.customVars.Find(PLAYED);
    if (!seconds) return Duration::Ticks(std::numeric_limits<int64_t>::min());
    return ConvertSavePairToTimeSpan(PLAYED, ConvertSavePairToDouble(PLAYED, *seconds));
}

// Each failure has its own text and log level: a missing file or key is a warning, a file that
// doesn't read is an error. The texts have no mark that sets them apart from a version. Unlike in
// TryGetSaveFileVersion, a version that is present but empty is returned as it is.
std::string GetVersionFromFile(const std::filesystem::path& path) {
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveFileFromFilename(path);
    if (read.result == SaveFileIO::LoadResult::MissingFile) {
        engine::LogWarning("Save file not found at path: {}", path.string());
        return "File not found";
    }
    if (read.result == SaveFileIO::LoadResult::Failed) {
        engine::LogError("ERROR: Could not deserialize file: {}", read.error);
        return "Error: Unable to retrieve version";
    }
    if (const std::string* version = read.save.customVars.Find("saveVersion")) return *version;
    engine::LogWarning("Version key not found in save file.");
    return "Version key missing";
}

// Mantissa and exponent appear twice under different names, but both pairs are read from bigOwned
// and so can't differ.
std::string DumpInfo(const ItemSaveData& item) {
    double mantissa = item.bigOwned.Mantissa();
    int64_t exponent = item.bigOwned.Exponent();
    std::string text = fmt::format("owned: {:.17G}, \nownedExponent: {}, \n", mantissa, exponent);
    text += fmt::format("bigOwned.mantissa: {:.17G}, \nbigOwned.exponent: {}, \n", mantissa, exponent);
    text += fmt::format("progress: {:.17G}, \ndVar1: {:.17G}, \n", item.progress, item.dVar1);
    text += fmt::format("dVars: length={}\n", item.dVars.size());
    for (size_t i = 0; i < item.dVars.size(); ++i) text += fmt::format("\t[{}]: {:.17G}\n", i, item.dVars[i]);
    return text;
}

std::string Debug_FormatBD(BigNumber value) { return fmt::format("[{:.17G}e{}]", value.Mantissa(), value.Exponent()); }

std::string DurationText(Duration duration) {
    // The sign is removed in unsigned arithmetic because the lowest int64_t has no positive
    // counterpart, and negating it as a signed number would overflow. GetPlayTimeFromFile can
    // return just that value.
    uint64_t ticks = duration.Ticks() < 0 ? -uint64_t(duration.Ticks()) : uint64_t(duration.Ticks());
    uint64_t seconds = ticks / Duration::TICKS_PER_SECOND, fraction = ticks % Duration::TICKS_PER_SECOND;
    // 93784 seconds give 1 day, 26 % 24 = 2 hours, 1563 % 60 = 3 minutes and 4 seconds, hence
    // "1.02:03:04". Days are left out below 86400 seconds, and the fraction when it is zero;
    // otherwise it is padded to seven digits.
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", duration.Ticks() < 0 ? "-" : "",
                       seconds >= 86400 ? fmt::format("{}.", seconds / 86400) : "", seconds / 3600 % 24,
                       seconds / 60 % 60, seconds % 60, fraction ? fmt::format(".{:07}", fraction) : "");
}

std::string ComputeFilenameFriendlyDateTime(TimePoint date) {
    using namespace std::chrono;
    constexpr int64_t TICKS_PER_MILLISECOND = Duration::TICKS_PER_SECOND / 1000;
    // The division drops whatever is finer than a millisecond.
    sys_time<milliseconds> moment(milliseconds((date - TimePoint::UnixSeconds(0)).Ticks() / TICKS_PER_MILLISECOND));
    year_month_day day(floor<days>(moment));
    // floor goes down to the start of the day even for dates before 1970, so the time of day is
    // never negative.
    hh_mm_ss time(moment - floor<days>(moment));
    int64_t hour = time.hours().count();
    // The inner braces take the width of the hour from the next argument: two digits as a rule,
    // four for hour 0. Five minutes and 9.045 seconds past midnight thus end in "-@0000_05_09045".
    // Month and day aren't padded, and the milliseconds follow the seconds without a separator, so
    // such names don't sort by date as plain text.
    return fmt::format("{}_{}_{}-@{:0{}}_{:02}_{:02}{:03}", int(day.year()), unsigned(day.month()), unsigned(day.day()),
                       hour, hour == 0 ? 4 : 2, time.minutes().count(), time.seconds().count(),
                       time.subseconds().count());
}

std::string ComputeFilenameFriendlyDateTimeNow() { return ComputeFilenameFriendlyDateTime(clocks().Utc()); }

}   // namespace game::SaveFileParserUtil
