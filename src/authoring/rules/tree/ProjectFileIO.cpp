#include "authoring/rules/tree/ProjectFileIO.h"

#include "authoring/rules/Workbench.h"
#include "engine/net/Json.h"
#include "engine/pictures/OutsidePicture.h"
#include "engine/system/Files.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

double Now() { return std::floor(clocks().Utc().UnixSeconds()); }

// Whatever a file or a caller has put into a key, its picture stays in the folder.
std::string PictureName(const NodeRecord& node, const ProjectSettings& settings) {
    std::string key = node.GetFullKey(settings.prependNodeKey);
    std::erase_if(key, [](unsigned char byte) { return !IsKeyCharacter(byte); });
    return key + ".png";
}

}   // namespace

bool ProjectFileIO::HasUnsavedChanges() const {
    return bench.editor.Records() != saved.nodes || (IsOpen() && bench.settings != saved.settings);
}

// -- Opening

bool ProjectFileIO::TryOpenProject(const std::filesystem::path& folder, const std::function<void()>& beforeReplacing) {
    ProjectFile project;
    try {
        project = ProjectFile::FromJson(ParseJson(ReadJsonText(folder / ProjectFile::NAME)));
    } catch (const std::runtime_error& error) {
        return bench.journal.Warn("Error opening project. {}", error.what());
    }
    beforeReplacing();
    MakeKeysPlain(project);
    currentFolderPath = folder;
    bench.settings = project.settings;
    for (NodeRecord& node : project.nodes) node.picture = TryLoadNodeImage(node);
    bench.editor.RebuildNodes(project.nodes, bench.journal);
    saved = {.settings = bench.settings, .nodes = bench.editor.Records()};
    return true;
}

void ProjectFileIO::LeaveFolder() {
    currentFolderPath.clear();
    saved = {.nodes = bench.editor.Records()};
}

void ProjectFileIO::MakeKeysPlain(ProjectFile& project) {
    auto mend = [this](std::string& key) {
        std::string plain = ToPlainKey(key);
        if (plain != key) bench.journal.Warn("The key \"{}\" can't name a file; it is \"{}\" now", key, plain);
        key = plain;
    };
    mend(project.settings.prependNodeKey);
    for (NodeRecord& node : project.nodes) mend(node.key);
}

std::shared_ptr<const OutsidePicture> ProjectFileIO::TryLoadNodeImage(const NodeRecord& node) {
    for (const std::string& name : {PictureName(node, bench.settings), fmt::format("{}.png", node.uid)}) {
        std::error_code error;
        if (!exists(currentFolderPath / name, error)) continue;
        auto picture = OutsidePicture::Read(currentFolderPath / name);
        if (!picture) bench.journal.Warn("The picture {} is damaged or too large, and is left out", name);
        return picture;
    }
    return nullptr;
}

// -- Saving

bool ProjectFileIO::SaveProject() {
    if (!IsOpen()) return bench.journal.Warn("No project is open. Create one first.");
    std::filesystem::path file = currentFolderPath / ProjectFile::NAME;
    double created = 0;
    try {
        if (exists(file)) {
            std::string text = ReadJsonText(file);
            created = ParseJson(text)["dateCreated"].Number();
            if (!Write(file.string() + ".backup", text)) return false;
        }
    } catch (const std::runtime_error& error) {
        return bench.journal.Warn("Error in {}: {}", file.string(), error.what());
    }
    ProjectFile now{bench.settings, created != 0 ? created : Now(), Now(), bench.editor.Records()};
    if (!TrySaveNodeImages(now) || !WriteProject(currentFolderPath, now)) return false;
    DeleteStaleImages(saved, now);
    saved = std::move(now);
    OnSaved.Raise();
    return true;
}

bool ProjectFileIO::WriteEmptyProject(const std::filesystem::path& folder) {
    return WriteProject(folder, {bench.settings, Now(), Now(), {}});
}

bool ProjectFileIO::WriteProject(const std::filesystem::path& folder, const ProjectFile& project) {
    return Write(folder / ProjectFile::NAME, project.ToJson().ToIndentedString());
}

bool ProjectFileIO::Write(const std::filesystem::path& file, std::string_view bytes) {
    std::string fault;
    return WriteFile(file, bytes, &fault) || bench.journal.Warn("Error writing {}", fault);
}

bool ProjectFileIO::TrySaveNodeImages(const ProjectFile& project) {
    return std::ranges::all_of(project.nodes, [&](const NodeRecord& node) {
        if (!node.picture) return true;
        std::filesystem::path file = currentFolderPath / PictureName(node, project.settings);
        return ReadFile(file) == node.picture->png || Write(file, node.picture->png);
    });
}

// Only what the last save named is the project's to delete, and a picture that was found under its node's uid and has
// the full key as its name now. The author may keep other pictures in the folder.
void ProjectFileIO::DeleteStaleImages(const ProjectFile& before, const ProjectFile& now) {
    std::set<std::string> stale;
    for (const NodeRecord& node : before.nodes) stale.insert(PictureName(node, before.settings));
    for (const NodeRecord& node : now.nodes) {
        std::string byUid = fmt::format("{}.png", node.uid);
        if (node.picture && ReadFile(currentFolderPath / byUid) == node.picture->png) stale.insert(byUid);
    }
    for (const NodeRecord& node : now.nodes) stale.erase(PictureName(node, now.settings));
    for (const std::string& name : stale) {
        std::error_code error;
        if (remove(currentFolderPath / name, error)) bench.journal.Log("Deleted file: {}", name);
    }
}

}   // namespace game::AITreeGen
