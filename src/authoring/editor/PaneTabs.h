#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/ToolKit.h"

namespace engine {
class SplitView;
}

namespace game::AITreeGen {

// A pane with a row of tabs, and below it the panel of one of them.
class PaneTabs : public ToolPart {
protected:
    void BuildFrame();
    engine::SceneObject& AddPanel(const std::string& name, std::string hint, Kit::Action select);   // adds its tab, too
    void ShowPanel(std::optional<size_t> index);

    engine::SceneObject* tabRow = nullptr;
    std::vector<UIToggleButton*> tabs;

private:
    engine::SceneObject* panels = nullptr;
};

// The left pane: the editor's settings, the projects and the log, and the button that plays. A press on the tab that is
// shown folds the pane away, and its tabs move into the top bar.
class MainPaneTabs final : public PaneTabs {
public:
    enum class Tab : uint8_t { None, Settings, Projects, Logs };

    void Build(engine::SplitView& mainSplitView, engine::SceneObject& topBar);
    void SelectPanelTab(Tab tab);

private:
    void AddPlayButtons();
    void RefreshPlayButtons();
    void SetLogsTabCount(int count);

    engine::SplitView* mainSplitView = nullptr;
    engine::SceneObject* topBar = nullptr;
    UIButtonBase *playButton = nullptr, *playSyncButton = nullptr;
    engine::Label* logsCount = nullptr;
    Tab currentTab = Tab::None;
    int newLogsCounter = 0;
};

// The right pane: all that belongs to the open project.
class ProjectPaneTabs final : public PaneTabs {
public:
    enum class Tab : uint8_t { Generate, Node, Assets, Missions, ProjectSettings };

    void Build();
    void SelectTab(Tab tab);
};

}   // namespace game::AITreeGen
