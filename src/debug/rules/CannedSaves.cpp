/*
 * Finds prepared saves and puts them in place of the player's game. Templates, custom slots and
 * the testers' saves differ only in how they arrive at a path; from there they all pass through
 * LoadSaveFromFile to CannedSaves::Install, which reads the file, restores it and reports the
 * outcome. The testers' saves are chosen through a manifest, whose names are checked before they
 * become paths, and the last choice is remembered in the player's preferences.
 */
#include "debug/rules/CannedSaves.h"

#include "core/DebugAnswer.h"
#include "core/PlayerPrefsUtil.h"
#include "debug/rules/ModeGates.h"
#include "engine/net/Json.h"
#include "engine/system/Application.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/tools/SaveHashes.h"

using namespace engine;
using std::filesystem::path;

namespace game {

path CannedSaves::Folder() {
    return otherFolder->empty() ? ContentFolder().parent_path() / "canned-saves" : *otherFolder;
}

// The save is read completely before RestoreSave is called, so a missing or unreadable file ends
// here with the present game untouched.
bool CannedSaves::Install(const path& file, std::string_view loadDesc, const std::string& scene) {
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveFileFromFilename(file);
    auto fail = [&](std::string_view why) {
        return DebugAnswer::Refuse("Error loading {} save file from '{}': {}", loadDesc, file.string(), why);
    };
    // Asked separately from other failures, so that a missing file gets a plain reason rather than
    // a description of its content.
    if (read.result == SaveFileIO::LoadResult::MissingFile) return fail("there is no such file");
    if (read.result == SaveFileIO::LoadResult::Failed)
        return fail(read.error + " " + SaveFileIO::DebugDescribeFile(file));
    if (!SaveRestore::RestoreSave(std::move(read.save), scene)) return fail("it can't be put in place");
    DebugAnswer::Say("Overwriting the save and reloading the scene: {}; Save: '{}'", scene, file.string());
    return true;
}

// A folder that already exists counts as success. `bSilent` holds back only the log line: the
// result and `error` still tell of a failure, and `error` is cleared on success.
bool SaveToolsCommon::TryCreateDirectory(const path& dir, std::error_code* error, bool bSilent) {
    std::error_code fault;
    create_directories(dir, fault);
    if (fault && !bSilent) LogError("TryCreateDirectory: failed: {}: {}", dir.string(), fault.message());
    if (error) *error = fault;
    return !fault;
}

// -- Templates and slots

static constexpr std::string_view TEMPLATE_PREFIX = "template_";

bool LocalSaveLoader::LoadSaveFromFile(const path& filename, std::string_view loadDesc) {
    return CannedSaves::Install(filename, loadDesc, world().Active().Name());
}

// The name \"early\" becomes template_early.gd in the Saves folder. Templates cuts the same prefix
// and the extension off again, so its names can be passed back here.
path LocalSaveLoader::TemplatePath(std::string_view name) {
    return CannedSaves::Folder() / SaveLocation / fmt::format("{}{}.gd", TEMPLATE_PREFIX, name);
}

std::vector<std::string> LocalSaveLoader::Templates() {
    std::vector<std::string> names;
    std::error_code ignored;
    // With the error code, a folder that can't be opened gives an empty list instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(CannedSaves::Folder() / SaveLocation, ignored)) {
        std::string name = file.path().stem().string();
        if (name.starts_with(TEMPLATE_PREFIX)) names.push_back(name.substr(TEMPLATE_PREFIX.size()));
    }
    // Directory order is unspecified; sorting keeps the menu the same from one call to the next.
    std::ranges::sort(names);
    return names;
}

bool LocalSaveLoader::LoadTemplateSaveFile(std::string_view name) {
    return LoadSaveFromFile(TemplatePath(name), "template");
}

std::vector<std::string> LocalSaveLoader::CustomSlots() {
    std::vector<std::string> slots;
    // Both ends count: slots 4 to 20 make 17 names, whether or not a game is stored in them.
    for (int slot = FIRST_SLOT; slot <= HowManySaveSlots; ++slot) slots.push_back(fmt::format("custom-save-{}", slot));
    return slots;
}

path LocalSaveLoader::SlotPath(const std::string& slot) { return SaveFileIO::ConvertSaveFileTitleToSaveFilename(slot); }

bool LocalSaveLoader::SaveTo(const std::string& slot) {
    if (!SaveRestore::OverwriteManualBackup(SlotPath(slot))) return DebugAnswer::Refuse("{} was not written", slot);
    DebugAnswer::Say("Overwriting the save at: {}", SlotPath(slot).string());
    return true;
}

bool LocalSaveLoader::LoadCustomSaveFile(const std::string& slot) { return LoadSaveFromFile(SlotPath(slot), "custom"); }

void LocalSaveLoader::ShowSavesDir() { DebugAnswer::ShowPath("Showing Saves Dir Folder", application().dataFolder); }

// -- The saves of testers

using QA = QADebugSaveManager;

bool QA::CheckFeature() { return Constants::Feature_NotProd(); }
path QA::GetQASavesDir() { return CannedSaves::Folder() / QADebugSavesPath; }
path QA::GetQATestManifestJSONFilename() { return GetQASavesDir() / "QATestManifest.json"; }

// Checks each part between slashes as a file name of its own. One trailing slash is allowed, so
// \"a/b/\" is checked as \"a\" and \"b\". An empty name passes and stands for the testers' folder
// itself.
static bool IsPlainFolder(std::string_view name) {
    if (name.size() > 1 && name.ends_with('/')) name.remove_suffix(1);
    return name.empty() || std::ranges::all_of(Split(name, '/'), IsPlainFileName);
}

static bool StaysInside(const std::string& name, bool isFolder) {
    bool stays = isFolder ? IsPlainFolder(name) : IsPlainFileName(name);
    if (!stays) LogError("The manifest's \"{}\" would leave its folder, and is left out", name);
    return stays;
}

// A missing manifest gives none without a log entry, while a JsonError is logged and discards what
// was read so far. A folder name that fails the check drops the folder with all its files; a bad
// file name drops only itself.
std::optional<QA::QATestSaveManifest> QA::TryReadManifestObject() {
    std::optional<std::string> text = ReadFile(GetQATestManifestJSONFilename());
    if (!text) return {};
    try {
        std::optional<Json> json = Json::Parse(*text);
        if (!json || json->IsNull()) throw JsonError("it is no JSON");
        QATestSaveManifest manifest;
        for (const Json& entry : (*json)["dirs"].Elements()) {
            QATestSaveManifestDir dir{entry["relPath"].Text()};
            if (!StaysInside(dir.relPath, true)) continue;
            for (const Json& name : entry["filenames"].Elements()) {
                if (StaysInside(name.Text(), false)) dir.filenames.push_back(name.Text());
            }
            manifest.push_back(std::move(dir));
        }
        return manifest;
    } catch (const JsonError& fault) {
        LogError("Failed to read QA Test Save Manifest JSON: {}", fault.what());
        return {};
    }
}

void QA::QADebugSaveInstance::Init() {
    manifest = TryReadManifestObject();
    // Falls back to the first name on the list, or to an empty one if the list is empty.
    auto listedOrFirst = [](const std::string& name, const std::vector<std::string>& names) {
        return std::ranges::count(names, name) ? name : names.empty() ? "" : names.front();
    };
    std::string lastFolder = PlayerPrefsUtil::GetString(kQATestPath);
    // The folder has to be settled before the file, because Files() lists the files of the current
    // `folder`.
    folder = listedOrFirst(lastFolder, Folders());
    // Another folder may have a file of the same name, which nobody has chosen.
    file = listedOrFirst(folder == lastFolder ? PlayerPrefsUtil::GetString(kQATestFile) : "", Files());
}

// Without a manifest the list is empty, just as with an empty manifest.
std::vector<std::string> QA::QADebugSaveInstance::Folders() const {
    std::vector<std::string> folders;
    for (const QATestSaveManifestDir& dir : manifest.value_or(QATestSaveManifest())) folders.push_back(dir.relPath);
    return folders;
}

std::vector<std::string> QA::QADebugSaveInstance::Files() const {
    for (const QATestSaveManifestDir& dir : manifest.value_or(QATestSaveManifest())) {
        if (dir.relPath == folder) return dir.filenames;
    }
    return {};
}

// Both fields are public and may hold anything, so the file is looked up in the manifest again.
// None if the folder or the file isn't listed.
std::optional<path> QA::QADebugSaveInstance::GetSelectedFilename() const {
    if (std::ranges::count(Files(), file) == 0) return {};
    return GetQASavesDir() / folder / file;
}

void QA::QADebugSaveInstance::Save() const {
    // A name that is no longer listed has its key deleted, so that the next Init doesn't start
    // from a stale choice.
    auto keep = [](const char* key, const std::string& name, const std::vector<std::string>& names) {
        std::ranges::count(names, name) ? PlayerPrefsUtil::SetString(key, name) : PlayerPrefsUtil::DeleteKey(key);
    };
    keep(kQATestPath, folder, Folders());
    keep(kQATestFile, file, Files());
}

bool QA::QADebugSaveInstance::OnClick() const {
    std::optional<path> chosen = GetSelectedFilename();
    if (!chosen) return DebugAnswer::Refuse("No test save is chosen");
    // Remembered before loading, so the choice is kept even if the save then fails to load.
    Save();
    return LocalSaveLoader::LoadSaveFromFile(*chosen, "QA Test");
}

}   // namespace game
