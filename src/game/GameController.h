#pragma once

#include "engine/base/Ref.h"
#include "tree/GameViewID.h"

namespace game {

class UIManager;

// The main simulation's controller.
class GameController {
public:
    // What the player looks at. NONE before the first view.
    inline static GameViewID currentViewID = GameViewID::NONE;

    // The root of the running scene's screens. ui() in ui/UIManager.h is the short way there.
    inline static engine::Ref<UIManager> UI;
};

}   // namespace game
