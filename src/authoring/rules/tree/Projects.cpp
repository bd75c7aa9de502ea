#include "authoring/rules/tree/Projects.h"

#include "authoring/rules/Workbench.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/LocalTime.h"
#include "engine/system/Files.h"

using namespace engine;
namespace fs = std::filesystem;

namespace game::AITreeGen {

namespace {

fs::path ProjectsPath() { return PlayerPrefsUtil::GetString(Preference::PROJECTS_FOLDER); }

bool IsFolder(const fs::path& path) {
    std::error_code error;
    return is_directory(path, error);
}

std::vector<fs::path> EntriesOf(const fs::path& folder) {
    std::error_code error;
    std::vector<fs::path> entries(fs::directory_iterator(folder, error), {});
    std::ranges::sort(entries);
    return entries;
}

TimePoint LocalTimeOf(double unixSeconds) {
    constexpr double LATEST = 2e11;
    return LocalTime(TimePoint::UnixSeconds(std::clamp(unixSeconds, 0.0, LATEST)));
}

}   // namespace

// -- The list

void Projects::RefreshProjectsList() {
    fs::path folder = ProjectsPath();
    if (folder.empty()) return;
    if (!IsFolder(folder)) return (void)bench.journal.Warn("Projects folder doesn't exist {}", folder.string());
    projects.clear();
    for (const fs::path& entry : EntriesOf(folder)) {
        if (!IsFolder(entry) || !IsPlainFileName(entry.filename().string())) continue;
        std::error_code missing;
        Listed now{last_write_time(entry / ProjectFile::NAME, missing), file_size(entry / ProjectFile::NAME, missing)};
        auto [known, isNew] = listed.try_emplace(entry);
        if (isNew || known->second.written != now.written || known->second.size != now.size)
            known->second = {now.written, now.size, ReadEntry(entry)};
        if (known->second.project) projects.push_back(*known->second.project);
    }
    std::ranges::stable_sort(projects, std::greater(), &Project::dateEdited);
    OnListed.Raise();
}

std::optional<Projects::Project> Projects::ReadEntry(const fs::path& folder) {
    std::string file = folder / ProjectFile::NAME;
    try {
        if (!fs::exists(file)) return LogWarning("Warning, project missing {}", file), std::nullopt;
        Json json = ParseJson(ReadJsonText(file));
        double created = json["dateCreated"].Number();
        if (created != 0)
            return Project{folder.filename(), false, LocalTimeOf(created), LocalTimeOf(json["dateEdited"].Number())};
        bench.journal.Warn("Warning, {} project data {}", json.IsNull() ? "bad" : "missing", file);
    } catch (const std::runtime_error& error) {
        bench.journal.Warn("Error in {}: {}", file, error.what());
    }
    return std::nullopt;
}

// -- Creating, opening and closing

bool Projects::HasFolder() { return IsFolder(ProjectsPath()); }

std::string Projects::ObstacleToNew(const std::string& name) {
    if (!HasFolder()) return "Name a folder for your projects in the settings first.";
    if (name.empty()) return "A new project needs a name.";
    if (!IsPlainFileName(name) || Trim(name) != name) return "That can't be the name of a folder.";
    for (const fs::path& entry : EntriesOf(ProjectsPath())) {
        if (ToLower(entry.filename().string()) == ToLower(name)) return "That name is taken in the projects folder.";
    }
    return "";
}

bool Projects::CreateProject(const std::string& name) {
    if (std::string obstacle = ObstacleToNew(name); !obstacle.empty()) return bench.journal.Warn("{}", obstacle);
    fs::path folder = ProjectsPath() / name;
    std::error_code error;
    if (!create_directory(folder, error))
        return bench.journal.Warn("{} can't be made: {}", folder.string(), error.message());
    if (bench.files.WriteEmptyProject(folder)) return OpenProject(name, false);
    remove(folder, error);
    return false;
}

bool Projects::OpenProject(const std::string& name, bool legacy) {
    if (Trim(name).empty() || !IsPlainFileName(name)) return bench.journal.Warn("OpenProject() Invalid project name");
    auto close = [this] { CloseCurrentProject(); };
    bool isOpen = legacy && bench.legacyLoader ? bench.legacyLoader->OpenProject(name, close)
                                               : bench.files.TryOpenProject(ProjectsPath() / name, close);
    if (!isOpen) return false;
    currentProjectName = name;
    isLegacy = legacy;
    bench.editor.undo.ClearUndos();
    if (cachedPanZooms->contains(name)) bench.editor.view = cachedPanZooms->at(name);
    RefreshProjectsList();
    OnOpened.Raise();
    return true;
}

void Projects::TryOpenLastOpenedProject() {
    std::string name = PlayerPrefsUtil::GetString(Preference::LAST_PROJECT);
    if (!name.empty()) OpenProject(name, PlayerPrefsUtil::GetString(Preference::LAST_PROJECT_TYPE) == "legacy");
}

void Projects::CloseCurrentProject() {
    bench.tasks.CancelAll();
    bench.sheet.Cancel();
    bench.files.LeaveFolder();
    if (currentProjectName.empty()) return;
    (*cachedPanZooms)[currentProjectName] = bench.editor.view;
    PlayerPrefsUtil::SetString(Preference::LAST_PROJECT, currentProjectName);
    PlayerPrefsUtil::SetString(Preference::LAST_PROJECT_TYPE, isLegacy ? "legacy" : "resources");
}

}   // namespace game::AITreeGen
