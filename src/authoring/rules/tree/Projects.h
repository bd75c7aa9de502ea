#pragma once

#include "authoring/rules/tree/PanZoom.h"
#include "engine/base/Event.h"
#include "engine/base/Time.h"

namespace game::AITreeGen {

class Workbench;

// What the editor remembers on this machine.
namespace Preference {
constexpr const char* PROJECTS_FOLDER = "treegen_projectsFolderPath";
constexpr const char* LAST_PROJECT = "treegen_lastOpenedProject";
constexpr const char* LAST_PROJECT_TYPE = "treegen_lastOpenedProjectType";
constexpr const char* UI_DPI = "treegen_uiDPI";
constexpr const char* AUTO_SAVE_SWITCH_PROJECTS = "treegen_autoSaveSwitchProjects";
constexpr const char* AUTO_SAVE_ON_PLAY = "treegen_autoSaveOnPlay";
constexpr const char* AUTO_SYNC_ON_PLAY = "treegen_autoSyncOnPlay";
constexpr const char* TEMP_EXPORT_FOLDER_PATH_KEY = "treegen_TEMP_exportFolderPath";
}   // namespace Preference

// The folder that has a folder for each project, and which of them is open. Nothing here asks about unsaved work.
class Projects {
public:
    struct Project {
        std::string name;
        bool legacy = false;
        engine::TimePoint dateCreated, dateEdited;   // in local time
    };

    explicit Projects(Workbench& bench) : bench(bench) {}

    const std::vector<Project>& List() const { return projects; }   // the one that was edited last comes first
    const std::string& CurrentName() const { return currentProjectName; }
    void RefreshProjectsList();
    engine::Event<> OnListed;

    static bool HasFolder();
    // What stands in the way of a new project of this name, as a sentence; "" if nothing does.
    static std::string ObstacleToNew(const std::string& name);
    // Where one of these functions fails, nothing has changed and the journal says why.
    bool CreateProject(const std::string& name);
    bool OpenProject(const std::string& name, bool legacy);
    void TryOpenLastOpenedProject();
    engine::Event<> OnOpened;

    // Remembers the project and its view, and cancels what the services still do for it. Its nodes stay on the canvas,
    // but are no longer saved.
    void CloseCurrentProject();

private:
    std::optional<Project> ReadEntry(const std::filesystem::path& folder);

    // A project's file is read again only when it has changed.
    struct Listed {
        std::filesystem::file_time_type written;
        uintmax_t size = 0;
        std::optional<Project> project{};
    };

    Workbench& bench;
    std::vector<Project> projects;
    std::map<std::filesystem::path, Listed> listed;
    std::string currentProjectName;
    bool isLegacy = false;
    // They outlive the editor, which closes while a tree is played.
    inline static engine::Lasting<std::map<std::string, PanZoom>> cachedPanZooms;
};

}   // namespace game::AITreeGen
