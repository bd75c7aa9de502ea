#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"

namespace game {

class UIBasePanel;

// The way through panels without a mouse: arrows, tab or a controller's cross go from one thing to the next, Enter,
// space or the lower button presses it. A ring of light shows where the focus is; it is gone as soon as the mouse
// moves.
class PanelKeys final : public engine::Component {
public:
    void OnFrame() override;

    engine::Control* Focused() const { return focused.Get(); }

private:
    void ReadMoves(const UIBasePanel& panel);
    void ReadPress(const UIBasePanel& panel);
    // To the nearest one in this direction; a slider moves itself first.
    void Move(const UIBasePanel& panel, engine::Vector2 way);
    void Step(const UIBasePanel& panel, int by);   // in reading order
    void Focus(engine::Control* control);
    void LetGo();   // of what is held, without pressing it

    engine::Ref<UIBasePanel> lastPanel;
    engine::Ref<engine::Control> focused, held;
    engine::Ref<engine::Image> ring;
    engine::Vector2 steered{0, 0};   // by the controller
    double untilRepeat = 0;
};

}   // namespace game
