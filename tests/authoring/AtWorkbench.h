#pragma once

#include <gmock/gmock.h>

#include "authoring/rules/Workbench.h"
#include "engine/pictures/OutsidePicture.h"
#include "engine/render/Png.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "support/Stage.h"
#include "support/files/TemporaryFolder.h"

namespace game::AITreeGen {

// The bytes of a picture of one row, in one shade.
inline std::string Png(uint8_t shade, int width = 2) {
    TemporaryFolder folder;
    engine::SavePng(folder / "it.png", width, 1, std::vector<uint8_t>(size_t(4 * width), shade));
    return *engine::ReadFile(folder / "it.png");
}

// The paths of all files below a folder.
inline std::set<std::string> FilesIn(const std::filesystem::path& folder) {
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) files.insert(entry.path().lexically_relative(folder));
    }
    return files;
}

// The editor without a screen, on a projects folder of its own.
class AtWorkbench : public Stage {
protected:
    AtWorkbench() {
        std::filesystem::create_directory(projects);
        engine::preferences().SetText(Preference::PROJECTS_FOLDER, projects);
    }
    ~AtWorkbench() override { engine::preferences().DeleteAll(); }

    Node& Add(const std::string& key, Node::Type type = Node::Type::Generator, engine::Vector2 position = {0, 0}) {
        return editor.AddNode({.type = type, .key = key, .title = key, .position = position});
    }
    Node& Named(std::string_view title) { return *editor.GetNodeByTitle(title); }
    bool Requires(std::string_view from, std::string_view required) {
        return editor.FindConnection(Named(from).uid, Named(required).uid);
    }

    engine::LogWatch log;
    TemporaryFolder folder;
    std::filesystem::path projects = folder / "projects";
    Workbench bench;
    NodeEditor& editor = bench.editor;
};

}   // namespace game::AITreeGen
