#pragma once

#include "authoring/rules/Workbench.h"
#include "engine/scene/Component.h"

namespace game::AITreeGen {

class AlertWindow;
class CanvasOverlays;
class ProjectPaneTabs;
class TreeFilesView;

// The root of the scene "AITreeGen": the canvas, a pane on each side of it, and the ways out. No way out loses work
// unless the author agrees.
class Core final : public engine::Component {
public:
    static constexpr float LEFT_PANEL_DEFAULT_SIZE = 350, RIGHT_PANEL_DEFAULT_SIZE = 300;
    static constexpr int REFERENCE_DPI = 96;   // the density of a screen on which the editor has the scale 1

    Workbench bench;
    engine::Ref<AlertWindow> alert;
    engine::Ref<CanvasOverlays> overlays;
    engine::Ref<ProjectPaneTabs> projectPaneTabs;

    bool DoSave();   // a failure opens an alert
    void SwitchProject(std::function<bool()> open);
    void Play();
    void PlayAfterSync();
    bool IsStartingPlay() const { return playing.IsRunning(); }
    void Leave();                     // leaves for the main simulation
    void ShowTreeFiles(bool shown);   // shows them in the place of the project

    void OnCreate() override;
    void OnFrame() override;
    void OnApplicationQuit() override;
    void OnDestroy() override;

private:
    void BuildProjectView(engine::SceneObject& view);
    // Goes on at once if all is saved. Otherwise it saves, if the preference of this name says so, or asks.
    void SecureWork(const char* autoSave, std::function<void()> goOn);
    void ShowLastWarning(const std::string& title);
    engine::Routine StartPlay();

    engine::Ref<engine::SceneObject> projectView;
    engine::Ref<TreeFilesView> treeFiles;   // none before it is first shown
    engine::RoutineHandle playing;
    std::function<bool()> usualMayLeave;
};

// A panel or another piece of the editor, on an object of its own. It is refreshed when it comes into sight, and
// whenever the canvas has changed while it is there.
class ToolPart : public engine::Component {
public:
    template <class Part, class... Args>
    static Part& AddTo(engine::SceneObject& object, Core& core, Args&&... args) {
        engine::BuildScope building;
        Part& part = object.Add<Part>([&](ToolPart& created) { created.tool = &core; });
        part.Build(std::forward<Args>(args)...);
        return part;
    }

    void OnEnable() override { seenRevision = 0; }
    void OnAfterFrame() override {
        if (std::exchange(seenRevision, editor().Revision()) != editor().Revision()) Refresh();
    }

protected:
    virtual void Refresh() {}

    Core& core() const { return *tool; }
    Workbench& bench() const { return tool->bench; }
    NodeEditor& editor() const { return tool->bench.editor; }

private:
    Core* tool = nullptr;   // the editor above this part
    uint64_t seenRevision = 0;
};

}   // namespace game::AITreeGen
