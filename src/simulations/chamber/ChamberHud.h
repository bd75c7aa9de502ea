#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}   // namespace engine

namespace game {

class Hud;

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
