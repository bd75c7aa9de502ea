#pragma once

#include "ui/UIManager.h"

namespace game {

// Clears the stage for a cutscene: panels close, the HUD fades, and the player has neither hands nor camera. Its end
// gives all of that back.
class StageHold {
public:
    StageHold();
    ~StageHold();
    StageHold(const StageHold&) = delete;

    // For a question in the middle of it. The HUD stays away, and the back key does nothing.
    void LetPlayerAnswer();
    void TakeInput() { input = ui().HoldInput(); }

private:
    InputHold input;
    engine::Ref<HudCanvasGroupController> hud;
};

}   // namespace game
