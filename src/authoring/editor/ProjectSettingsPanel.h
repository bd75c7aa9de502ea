#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/NodeView.h"

namespace game::AITreeGen {

// The open project's name, prefix and sheet, and below them the list of its nodes.
class ProjectSettingsPanel final : public ToolPart {
public:
    void Build();

private:
    engine::TextField& AddSetting(engine::SceneObject& page, const char* name, const char* caption,
                                  std::string ProjectSettings::* setting);
    void AddSheet(engine::SceneObject& page);
    void Sync(void (TuningSheetService::*start)(TuningSheetService::Done), const char* meanwhile);
    void Refresh() override;

    std::vector<std::pair<engine::TextField*, std::string ProjectSettings::*>> fields;
    engine::Toggle* legacy = nullptr;
    engine::Label *keyPreview = nullptr, *response = nullptr;
    UIButtonBase *pullButton = nullptr, *pushButton = nullptr;
    engine::SceneObject* spinner = nullptr;
};

// Lists every node with its full key, and points out keys that are missing or used twice. A press selects a node, and
// a second one opens it in its panel.
class AllNodesPanel final : public ToolPart {
public:
    void Build();

private:
    class Item;
    void Refresh() override;

    engine::Label *generatorCount = nullptr, *researchCount = nullptr;
    engine::SceneObject* list = nullptr;
    std::unordered_map<const Node*, Item*> items;
};

}   // namespace game::AITreeGen
