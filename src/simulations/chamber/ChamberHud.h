#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class Hud;
class OverlayTracker;

// What the HUD has in the terminus chamber, below the banks: its name with the way out, and how many nodes are
// complete.
class ChamberHud {
public:
    static void AddTo(Hud& hud);
    static void OnCloseTerminusPressed();
};

// The button that leads into the chamber. It is there once the chamber is open.
class TerminusPanel {
public:
    static engine::SceneObject& AddTo(engine::SceneObject& parent, std::string name);
};

// Floats over the semblance, and says how many of the main simulation's rank missions are collected.
class TerminusFillbar final : public engine::Component {
public:
    static TerminusFillbar& AddTo(engine::SceneObject& layer);
    engine::Ref<engine::Label> label;

    void OnEnable() override;
    void OnFrame() override;

private:
    engine::Ref<OverlayTracker> overlayTracker;
    engine::Ref<engine::Image> slider;
};

// A panel that names the chamber, with the metabits and a word on the research. It begins hidden, and the game leaves
// it so.
class UIMaproom final : public engine::Component {
public:
    static UIMaproom& AddTo(engine::SceneObject& parent);
    bool IsLoaded() const { return object().IsActive(); }
    void Load();
    void Unload() { object().SetActive(false); }
    static void OnCloseClicked();

    void OnFixedStep() override;

private:
    engine::Ref<engine::Label> txtBank, txtNotice;
};

}   // namespace game
