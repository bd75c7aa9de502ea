#include "save/SaveFileIO.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "save/SaveNotices.h"
#include "save/SaveWriter.h"
#include "save/Serializer.h"
#include "save/nrbf/Document.h"

namespace game::SaveFileIO {

namespace {

constexpr const char* SaveFileSuffix = ".gd";
constexpr const char* kSaveSlot = "ksaveslot";
constexpr std::array TITLES = {"savedGames.gd", "savedGames2.gd", "savedGamesDeepBackup.gd"};
constexpr const char* ALPHA_PREFIX = "alpha24_";   // testers of new worlds keep their own game beside these saves

bool CopySaveFile(const std::filesystem::path& source, const std::filesystem::path& target) {
    std::optional<std::string> bytes = engine::ReadFile(source);
    if (bytes && engine::WriteFile(target, *bytes)) return true;
    engine::LogError("[Save] {} was not copied to {}", source.string(), target.string());
    return false;
}

}   // namespace

int GetCurrentSaveSlotIndex() {
    return PlayerPrefsUtil::GetInt(kSaveSlot, SaveSlot1) == SaveSlot1 ? SaveSlot1 : SaveSlot2;
}

void SetCurrentSaveSlotIndex(int setSaveSlot) { PlayerPrefsUtil::SetInt(kSaveSlot, setSaveSlot); }

std::filesystem::path GetSaveSlotFilename(int saveSlot) {
    std::string title = TITLES.at(size_t(saveSlot));
    return engine::application().dataFolder /
           (Constants::mode() == APPLICATION_MODE::ALPHA ? ALPHA_PREFIX + title : title);
}

std::filesystem::path ConvertSaveFileTitleToSaveFilename(std::string fileTitle) {
    if (!engine::ToLower(fileTitle).ends_with(SaveFileSuffix)) fileTitle += SaveFileSuffix;
    return engine::application().dataFolder / fileTitle;
}

ReadSave ReadSaveFileFromFilename(const std::filesystem::path& filename) {
    std::error_code error;
    if (!std::filesystem::exists(filename, error)) return {};
    if (std::filesystem::file_size(filename, error) > nrbf::Document::MAX_SIZE && !error)
        return {.result = LoadResult::Failed, .save = {}, .error = "the file is too large"};
    std::optional<std::string> bytes = engine::ReadFile(filename);
    if (!bytes) return {.result = LoadResult::Failed, .save = {}, .error = "the file can't be opened"};
    try {
        return {.result = LoadResult::Success, .save = Quillon::Serializer::FromByteArray(*bytes), .error = ""};
    } catch (const std::runtime_error& fault) {
        return {.result = LoadResult::Failed, .save = {}, .error = fault.what()};
    }
}

// What can't be read again must not replace what can.
bool WriteSaveBytes(const std::filesystem::path& filename, const std::string& bytes) {
    try {
        Quillon::Serializer::FromByteArray(bytes);
    } catch (const std::runtime_error& fault) {
        engine::LogError("[Save] {} was not written: the new save is unsound ({})", filename.string(), fault.what());
        return false;
    }
    return engine::WriteFile(filename, bytes);
}

bool WriteSaveToFilename(const std::filesystem::path& filename, const SaveFile& save) {
    if (WriteSaveBytes(filename, Quillon::Serializer::ToByteArray(save))) return true;
    PlatformSafeMessage("Failed to Save: " + filename.filename().string());
    return false;
}

bool CopyCurrentSave(const std::filesystem::path& target) {
    return CopySaveFile(GetSaveSlotFilename(GetCurrentSaveSlotIndex()), target);
}

bool MakeSaveBackupCopy(const std::string& backupTitle, bool overwrite) {
    std::filesystem::path target = ConvertSaveFileTitleToSaveFilename(backupTitle + SaveFileSuffix);
    std::error_code ignored;
    if (!overwrite && std::filesystem::exists(target, ignored)) return false;
    saveWriter().Finish();
    return CopyCurrentSave(target);
}

std::filesystem::path PreMigratedCopyOf(int saveSlot) { return GetSaveSlotFilename(saveSlot) += ".restore"; }

void CopyPreMigratedSaves() {
    for (int slot : {SaveSlot1, SaveSlot2, SaveSlotDeepBackup}) {
        std::filesystem::path file = GetSaveSlotFilename(slot), copy = PreMigratedCopyOf(slot);
        std::error_code ignored;
        if (!std::filesystem::exists(file, ignored) || !CopySaveFile(file, copy)) continue;
        engine::LogInfo("[Save] {} wasn't saved by this version; it is kept as {}", file.filename().string(),
                        copy.filename().string());
    }
}

void PlatformSafeMessage(const std::string& message) {
    static engine::Lasting<bool> hasShownSaveFailurePopup = false;
    engine::LogError("[Save] {}", message);
    if (!std::exchange(*hasShownSaveFailurePopup, true)) TellThatSavingFails();
}

void TellThatSavingFails() {
    std::error_code error;
    constexpr uintmax_t FULL = 4 << 20;   // less than this is left
    bool isFull = std::filesystem::space(engine::application().dataFolder, error).available < FULL && !error;
    SaveNotice::Add({.header = "w_save_error_header",
                     .body = isFull ? "w_save_error_storage" : "w_save_error_write",
                     .picture = "sprites/ui/519791-101_Warning-512"});
}

}   // namespace game::SaveFileIO
