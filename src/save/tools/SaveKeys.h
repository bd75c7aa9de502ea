#pragma once

#include "save/SaveFile.h"
#include "save/tools/TaskLog.h"

// What a record holds, for developers to read.
namespace game::SaveFileParserUtil {

std::string TryGetSaveFileVersion(const SaveFile& save);   // the version, or why there is none, in "<>"

// -- The record's keys

TaskLog LogSourceOfKeys(const SaveFile& save);
bool WriteSaveKeys(const SaveFile& save, std::string_view fileTitle);   // the same, into a file of the data folder

// Maps each "key:section" to its section.
using KeySet = engine::OrderedMap<std::string, std::string>;
// `duplicates` gets a warning for each key that stands in a second section.
KeySet ExtractSaveKeys(const SaveFile& save, std::vector<std::string>* duplicates = nullptr);
// Keys that were lost, or have moved to another section.
KeySet DiffKeys(const SaveFile& saveBefore, const SaveFile& saveAfter, std::vector<std::string>* duplicates = nullptr);
bool LogDiffKeysToFile(const std::filesystem::path& logFilename, const SaveFile& saveBefore, const SaveFile& saveAfter,
                       std::string_view friendlyBefore, std::string_view friendlyAfter, bool logDuplicateKeys);

// -- The record's values

void Debug_PrintNonZeroFields(const SaveFile& save, std::string_view customDebugTag);   // writes to the log
std::string PrintSaveStatus(const SaveFile& save);   // all customVars as they stand; writes them to the log, too
// What a file tells of itself. The play time is the shortest that there is if the file doesn't read or doesn't say.
engine::Duration GetPlayTimeFromFile(const std::filesystem::path& path);
std::string GetVersionFromFile(const std::filesystem::path& path);   // the version, or why there is none

std::string DumpInfo(const ItemSaveData& item);   // every field, to the last digit
constexpr bool Debug_IsZero(double v) { return v == 0; }
std::string Debug_FormatBD(BigNumber value);           // "[1.5e30]"
std::string DurationText(engine::Duration duration);   // "1.02:03:04"

// Gives a text such as "2026_2_28-@07_05_09045".
std::string ComputeFilenameFriendlyDateTime(engine::TimePoint date);
std::string ComputeFilenameFriendlyDateTimeNow();

}   // namespace game::SaveFileParserUtil
