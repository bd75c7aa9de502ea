/*
 * Reads the press configuration, looks for the save file of each entry, and restores the game from
 * a chosen one. CheckPressModeOnce has to succeed first, since the getters only look at the
 * configuration it keeps. Faults of the whole file travel as JsonError and end there as a log
 * entry, while a fault in one entry costs only that entry.
 */
#include "debug/rules/PressSaveManager.h"

#include "core/Settings.h"
#include "debug/rules/CannedSaves.h"
#include "engine/net/Json.h"
#include "engine/system/Files.h"
#include "save/SaveRestore.h"

using namespace engine;

namespace game {

namespace {

using PressSave = PressSaveManager::PressSave;

// Empty until a read succeeds. GetPressSave hands out pointers into its list, so whoever replaces
// it makes them dangle.
Lasting<std::optional<PressSaveManager::PressConfiguration>> pressConfig;

void FindFile(PressSave& save, int index) {
    std::string name = save.Filename;
    // Case doesn't matter for the suffix: "demo" becomes "demo.gd", while "Demo.GD" stays as it is
    // and only gets the warning below. The completed name goes into fullPath, and Filename keeps
    // what was written.
    if (!ToLower(name).ends_with(".gd")) {
        LogWarning("WARN: press file {} missing suffix: {}", index, name);
        name += ".gd";
    }
    if (name != ToLower(name))
        LogWarning("WARN: press file {} ({}): case sensitive name, check exact case for mac!", index, name);
    save.fullPath = PressSaveManager::pressDir() / name;
    // With an error code, a path that can't be examined counts as not found instead of throwing.
    std::error_code ignored;
    save.fileDetected = is_regular_file(save.fullPath, ignored);
    if (!save.fileDetected) LogError("ERROR: Press Save {} ({}): file not found", index, save.fullPath.string());
}

// Always gives a save, so that each entry keeps its place in the list and its index. The index
// counts from 0. The catch covers the whole body, including fields of the wrong type.
PressSave ReadEntry(const Json& entry, int index) try {
    if (entry.IsNull()) return PressSaveManager::DummyPressSave(index);
    PressSave save{entry["Caption"].Text(), entry["Filename"].Text(), entry["Desc"].Text()};
    if (save.Caption.empty()) {
        LogWarning("pressSave has null/empty caption!: {}", index);
        save.Caption = fmt::format("Press Save #{}", index);
    }
    if (IsPlainFileName(save.Filename)) {
        FindFile(save, index);
        return save;
    }
    LogError("pressSave missing saveTitle: {}", index);
    // The entry stays visible under a caption that tells of the fault. Its path is empty and
    // fileDetected is false.
    return {.Caption = fmt::format("Missing Save {}: {}", index, save.Caption), .Desc = save.Desc};
} catch (const JsonError& fault) {
    LogError("Error handing press save {}: {}", index, fault.what());
    return PressSaveManager::DummyPressSave(index);
}

PressSaveManager::PressConfiguration ReadConfiguration() {
    std::optional<std::string> text = ReadFile(PressSaveManager::pressJsonfilename());
    if (!text) throw JsonError("failed to find json file");
    if (text->empty()) throw JsonError("failed to read press json file");
    std::optional<Json> json = Json::Parse(*text);
    if (!json) throw JsonError("json decoded to null pressConfig");
    PressSaveManager::PressConfiguration read{(*json)["Caption"].Text(), (*json)["Desc"].Text()};
    for (const Json& entry : (*json)["Saves"].Elements())
        read.Saves.push_back(ReadEntry(entry, int(read.Saves.size())));
    // Entries whose files are missing still count, so a configuration is accepted even if none of
    // its files exist. In the message, -1 means that "Saves" is null and 0 that it is empty.
    if (read.Saves.empty())
        throw JsonError(
            fmt::format("pressConfig contained null or zero saves! len={}", (*json)["Saves"].IsNull() ? -1 : 0));
    if (read.Caption.empty()) LogWarning("pressConfig: caption null/empty!");
    if (auto missing = std::ranges::count(read.Saves, false, &PressSave::fileDetected))
        LogError("CheckPress: {} Press Save(s) do not exist!", missing);
    return read;
}

}   // namespace

bool PressSaveManager::AllowPressMode() { return Setting("press_mode") == "on"; }
std::filesystem::path PressSaveManager::pressDir() { return CannedSaves::Folder() / "Press"; }

bool PressSaveManager::CheckPressModeOnce() {
    try {
        // After a failure the configuration is still empty, so the next call reads the file again;
        // after a success the file is left alone.
        if (!*pressConfig) *pressConfig = ReadConfiguration();
    } catch (const JsonError& fault) {
        LogError("CheckPress: {}: '{}'; abs path={}", fault.what(), pressJsonfilename().string(),
                 std::filesystem::absolute(pressJsonfilename()).string());
    }
    return pressConfig->has_value();
}

std::string PressSaveManager::GetPressCaption() {
    // "<Error>" also appears in press mode as long as CheckPressModeOnce hasn't been called.
    return !AllowPressMode() ? "Not Press Mode" : *pressConfig ? (*pressConfig)->Caption : "<Error>";
}

std::string PressSaveManager::GetPressDesc() {
    return !AllowPressMode() ? "Not Press Mode" : *pressConfig ? (*pressConfig)->Desc : "";
}

int PressSaveManager::GetPressSaveCount() {
    return AllowPressMode() && *pressConfig ? int((*pressConfig)->Saves.size()) : 0;
}

const PressSave* PressSaveManager::GetPressSave(int saveIndex) {
    int count = GetPressSaveCount();
    if (saveIndex >= 0 && saveIndex < count) return &(*pressConfig)->Saves[size_t(saveIndex)];
    // Silent if there are no saves at all, because that is also the normal state outside press
    // mode.
    if (count > 0) LogError("GetPressSave: index out of bounds: {}; length={}", saveIndex, count);
    return nullptr;
}

bool PressSaveManager::CheckCanReadFile(const std::filesystem::path& fullPath) {
    // Reads the whole file. One that is missing and one that is empty both give false.
    return !ReadFile(fullPath).value_or("").empty();
}

bool PressSaveManager::LoadPressSave(const PressSave* save, std::function<void(const std::string&)> failCallback) {
    // Answers false in every case, so that a caller can report and return in one statement.
    auto fail = [&](const std::string& why) {
        failCallback ? failCallback(why) : LogError("LoadPressSave: {}", why);
        return false;
    };
    if (!save) return fail("null press save object");
    std::string file = save->fullPath.string();
    // The file may have come since it was looked for, so this fault alone stops nothing.
    if (!save->fileDetected) fail("press save file not found: " + file);
    // After the report above, a file that is still missing gets a second one here, so a callback
    // has to bear two calls for one load.
    if (!CheckCanReadFile(file)) return fail("failed to read press save file: " + file);
    return SaveRestore::RestoreSave(save->fullPath) || fail("error restoring press save: " + file);
}

PressSave PressSaveManager::DummyPressSave(int saveIndex) {
    return {.Caption = fmt::format("null save {}", saveIndex)};
}

PressSaveManager::PressConfiguration PressSaveManager::DummyPressConfig(int numSaves) {
    PressConfiguration dummy{"Caption", "Desc"};
    for (int number = 1; number <= numSaves; ++number) dummy.Saves.push_back(DummyPressSave(number));
    return dummy;
}

}   // namespace game
