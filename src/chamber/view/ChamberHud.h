#pragma once

#include "engine/scene/Component.h"

namespace game {

class Hud;

// The HUD of the terminus chamber, below the banks: the chamber's name with the way out, and how many nodes are
// complete.
class ChamberHud {
public:
    static void AddTo(Hud& hud);
    static void OnCloseTerminusPressed();
};

// The button that leads into the chamber. It is shown once the chamber is open.
class TerminusPanel {
public:
    static engine::SceneObject& AddTo(engine::SceneObject& parent, std::string name);
};

}   // namespace game
