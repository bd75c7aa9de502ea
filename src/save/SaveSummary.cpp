#include "save/SaveSummary.h"

#include "core/Constants.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveTexts.h"

namespace game {

using namespace engine;

namespace {

// A copy that the game makes of the save before something that can't be undone.
struct SpecialLocalSave {
    const char *caption, *fileTitle, *oldFileTitle = nullptr;
};
constexpr SpecialLocalSave SpecialLocalSavesInfo[] = {
    {"w_before_legacy_protocol", "BeforeLegacyProtocol", "savebackup_BeforeLastRebirth"},
    {"w_before_main_simulation_reset", "BeforeResetPrimarySimulation"},
    {"w_before_reality_reboot_save_conversion", "BeforeRealityRebootSaveConversion"},
    {"save_before_repair", "BeforeRepair"},
    {"w_before_alpha_save", "iOSAlphaSave"},
};

}   // namespace

SaveSummary SaveSummary::Of(const SaveFile& record, TimePoint saved) {
    using namespace SaveFileParserUtil;
    constexpr const char* PLAYED = "totalTimePlayed";
    SaveSummary summary{.state = State::Readable, .saved = saved};
    if (const std::string* seconds = record.customVars.Find(PLAYED))
        summary.playTime = ConvertSavePairToTimeSpan(PLAYED, ConvertSavePairToDouble(PLAYED, *seconds));
    if (const std::string* version = record.customVars.Find("saveVersion")) summary.version = *version;
    return summary;
}

SaveSummary SaveSummary::OfFile(const std::filesystem::path& file) {
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveFileFromFilename(file);
    if (read.result == SaveFileIO::LoadResult::MissingFile) return {};
    TimePoint written = SaveRestore::TimeWritten(file);
    if (read.result == SaveFileIO::LoadResult::Failed)
        return {.state = State::Unreadable, .saved = written, .version = read.newerVersion};
    return Of(read.save, written);
}

SaveSummary SaveSummary::OfRunningGame() {
    return {State::Readable, clocks().Utc(), TimeManager::instance().totalTimePlayed, Constants::VERSION};
}

bool SaveSummary::IsOfNewerVersion() const { return IsNewerVersion(version, Constants::VERSION); }

bool SaveSummary::IsNewerVersion(std::string_view fileVersion, std::string_view appVersion) {
    return Version::Parse(fileVersion) > Version::Parse(appVersion);
}

bool SaveSummary::ComesBefore(const SaveSummary& other) const {
    return std::pair(IsReadable(), playTime) > std::pair(other.IsReadable(), other.playTime);
}

std::vector<LocalSave> LocalSave::Find() {
    std::vector<LocalSave> saves;
    auto addSpecial = [&](const std::filesystem::path& file, const char* caption) {
        std::error_code ignored;
        bool exists = std::filesystem::exists(file, ignored);
        if (exists) saves.push_back({Kind::Special, file, caption});
        return exists;
    };
    for (const std::filesystem::path& file : SaveRestore::ReplacedSaves())
        addSpecial(file, saves.empty() ? "save_replaced" : "save_replaced_before");
    for (auto [caption, fileTitle, oldFileTitle] : SpecialLocalSavesInfo) {
        if (!addSpecial(SaveFileIO::ConvertSaveFileTitleToSaveFilename(fileTitle), caption) && oldFileTitle)
            addSpecial(SaveFileIO::ConvertSaveFileTitleToSaveFilename(oldFileTitle), caption);
    }
    for (const std::filesystem::path& file : SaveRestore::AutomaticBackups()) saves.push_back({Kind::Automatic, file});
    for (int number = 1; SaveRestore::isManualSaveOn() && number <= SaveRestore::MAX_MANUAL_BACKUPS; ++number)
        saves.push_back({.kind = Kind::Manual, .file = SaveRestore::GetFullManualBackupPath(number), .number = number});
    return saves;
}

void LocalSave::Arrange(std::vector<LocalSave>& saves) {
    std::ranges::stable_sort(saves, [](const LocalSave& first, const LocalSave& second) {
        if (first.kind != second.kind) return first.kind < second.kind;
        return first.kind != Kind::Manual && first.summary.ComesBefore(second.summary);
    });
    int number = 0;
    for (LocalSave& save : saves) {
        if (save.kind == Kind::Automatic) save.number = ++number;
    }
}

}   // namespace game
