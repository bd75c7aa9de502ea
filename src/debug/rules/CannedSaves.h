#pragma once

#include "engine/base/Lasting.h"

// Prepared saves, which take the place of the player's game. That game is kept as for any restored backup, and a file
// that doesn't read changes nothing.
namespace game {

namespace CannedSaves {

// Another folder, for tests. The saves lie beside the program, where the build target "canned-saves" writes them.
inline engine::Lasting<std::filesystem::path> otherFolder;
std::filesystem::path Folder();

// Installs the file and loads the scene; without a name none is loaded. `loadDesc` names the source, should it fail.
bool Install(const std::filesystem::path& file, std::string_view loadDesc, const std::string& scene);

}   // namespace CannedSaves

namespace SaveToolsCommon {
bool TryCreateDirectory(const std::filesystem::path& dir, std::error_code* error = nullptr, bool bSilent = false);
}

// Templates, and the slots in which a developer keeps games of their own. Loading reloads the scene that runs.
class LocalSaveLoader {
public:
    static constexpr int FIRST_SLOT = 4, HowManySaveSlots = 20;
    static constexpr const char* SaveLocation = "Saves";

    static bool LoadSaveFromFile(const std::filesystem::path& filename, std::string_view loadDesc);

    static std::filesystem::path TemplatePath(std::string_view name);
    static std::vector<std::string> Templates();
    static bool LoadTemplateSaveFile(std::string_view name);

    static std::vector<std::string> CustomSlots();   // "custom-save-4" and so on
    static std::filesystem::path SlotPath(const std::string& slot);
    static bool SaveTo(const std::string& slot);
    static bool LoadCustomSaveFile(const std::string& slot);
    static void ShowSavesDir();   // on the menu, and on the clipboard
};

// The saves that testers choose from, by folder and name. A manifest lists them.
class QADebugSaveManager {
public:
    struct QATestSaveManifestDir {
        std::string relPath;
        std::vector<std::string> filenames{};
    };
    using QATestSaveManifest = std::vector<QATestSaveManifestDir>;

    static constexpr const char* QADebugSavesPath = "QADebugSaves";

    static bool CheckFeature();   // true outside production
    static std::filesystem::path GetQASavesDir();
    static std::filesystem::path GetQATestManifestJSONFilename();
    // None if the manifest is missing or doesn't read. Names that would leave their folder are left out.
    static std::optional<QATestSaveManifest> TryReadManifestObject();

    // A choice among these saves. It begins with the one that was remembered last.
    class QADebugSaveInstance {
    public:
        static constexpr const char *kQATestPath = "k_qa_testsaves_path", *kQATestFile = "k_qa_testsaves_file";

        std::optional<QATestSaveManifest> manifest;
        std::string folder, file;

        void Init();
        std::vector<std::string> Folders() const;
        std::vector<std::string> Files() const;   // the files of the chosen folder
        std::optional<std::filesystem::path> GetSelectedFilename() const;
        void Save() const;   // remembers the choice
        bool OnClick() const;
    };
};

}   // namespace game
