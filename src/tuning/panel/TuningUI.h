#pragma once

#include "engine/canvas/Pointers.h"
#include "tuning/rules/live/TuningRanks.h"

namespace engine {
class CanvasRect;
}

namespace game {

// The tuning panel, at the right edge of the screen. Its handle shows the speed and the age of the run, and can be
// dragged up and down; the rest slides out. It carries the scene's Tuner, and comes back with every scene until it is
// closed.
class TuningUI final : public engine::Component, public engine::DragHandler {
public:
    static constexpr const char *PrefKey_tuningUI = "tuningUI", *PrefKey_tuningUIAltSim = "tuningUI-altsim";
    inline static engine::Ref<TuningUI> instance;

    static void CheckForAutoSpawn();
    static void Spawn();
    static void Cleanup();
    // Shows or hides the switch that lets an AutoSim take the wheel.
    static void ToggleAltSim();
    static bool IsAltSimShown();

    void OnCreate() override;
    void OnFrame() override;
    void OnDrag(engine::PointerEvent& event) override;

private:
    void AddHandle();
    void AddBody();
    void AddManualSection(engine::SceneObject& section);
    void AddAutoPlay(engine::SceneObject& section);   // knows only the main simulation
    void AddAutomationSection(engine::SceneObject& section);
    void AddRank(engine::SceneObject& section, const char* name, TuningRanks::Sim sim);
    void AddGardenBreakdown(engine::SceneObject& section);

    using Words = std::function<std::string()>;
    engine::SceneObject& AddSection(engine::SceneObject& list, const std::string& name, bool isOpen);
    void AddText(engine::SceneObject& parent, Words words, bool isCentered = false, bool isRunning = false);
    void AddRunningText(engine::SceneObject& parent, Words words, bool isCentered = false) {
        AddText(parent, std::move(words), isCentered, true);
    }
    engine::SceneObject& AddButton(engine::SceneObject& parent, const std::string& name, std::function<void()> action,
                                   Words words = {}, std::function<bool()> isOn = {});
    engine::SceneObject& AddSwitch(engine::SceneObject& parent, const std::string& name, std::function<bool()> isOn,
                                   std::function<void(bool)> set);

    void Slide();
    using Refreshers = std::vector<std::function<void()>>;
    void Refresh(const Refreshers& due);
    void FitBody();

    Refreshers refreshers, everyFrame;   // most texts can wait a moment; speed and times run on
    engine::Ref<engine::SceneObject> openArrow, body, list;
    engine::Tween sliding, turning;
    bool isVisible = false, lastFullAutoUiState = false;
    double nextRefresh = 0;
};

}   // namespace game
