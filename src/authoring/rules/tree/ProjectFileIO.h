#pragma once

#include "authoring/rules/tree/ProjectFile.h"

namespace game::AITreeGen {

class Workbench;

// Reads and writes the folder of the open project: "project.json", the one before it as "project.json.backup", and a
// PNG for each node that has a picture, under its full key. What fails answers false, and the journal says why.
class ProjectFileIO {
public:
    explicit ProjectFileIO(Workbench& bench) : bench(bench) {}

    bool IsOpen() const { return !currentFolderPath.empty(); }
    bool HasUnsavedChanges() const;

    // `beforeReplacing` is called once the file has been read, while the old project is still on the canvas.
    bool TryOpenProject(const std::filesystem::path& folder, const std::function<void()>& beforeReplacing);
    void LeaveFolder();   // what is on the canvas from now on must not be saved into the folder that was open before
    bool SaveProject();
    bool WriteEmptyProject(const std::filesystem::path& folder);   // with the settings of the open project

    engine::Event<> OnSaved;

private:
    bool Write(const std::filesystem::path& file, std::string_view bytes);
    bool WriteProject(const std::filesystem::path& folder, const ProjectFile& project);
    void MakeKeysPlain(ProjectFile& project);
    std::shared_ptr<const engine::OutsidePicture> TryLoadNodeImage(const NodeRecord& node);
    bool TrySaveNodeImages(const ProjectFile& project);
    void DeleteStaleImages(const ProjectFile& before, const ProjectFile& now);

    Workbench& bench;
    std::filesystem::path currentFolderPath;
    ProjectFile saved;   // the project as it was last opened or saved
};

}   // namespace game::AITreeGen
