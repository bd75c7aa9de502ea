#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/ToolKit.h"

// The panels of the left pane.
namespace game::AITreeGen {

// The settings that hold for all projects on this machine. They are kept in the preferences.
class SettingsPanel final : public ToolPart {
public:
    void Build();

private:
    void AddFolder(engine::SceneObject& page);
};

// Creates, opens and exports projects.
class ProjectsPanel final : public ToolPart {
public:
    void Build();

    void OnEnable() override { CheckNewName(); }

private:
    void AddExport(engine::SceneObject& page);
    void CheckNewName();
    void ShowList();
    void AddItem(const Projects::Project& project);

    engine::TextField* newName = nullptr;
    UIButtonBase* newButton = nullptr;
    engine::Label* obstacle = nullptr;
    engine::SceneObject* list = nullptr;
};

// The journal's lines. They can be selected and copied.
class Logger final : public ToolPart {
public:
    void Build();

private:
    void Log(const std::string& text);

    engine::SceneObject *list = nullptr, *clearButton = nullptr;
};

}   // namespace game::AITreeGen
