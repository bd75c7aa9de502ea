#pragma once

#include "engine/canvas/Button.h"
#include "ui/navigation/IUINode.h"

namespace game {
class UIBasePanel;
class UIItem;
}   // namespace game

namespace Tarn::Quill::Gamepad {

// What a controller's two answers mean on a panel, before the focus has moved.
struct DialogAnswers {
    engine::Control* ok = nullptr;       // without one, OK only shows the focus
    engine::Control* cancel = nullptr;   // declines; without one, the panel is left if it may be
    game::UIBasePanel* panel = nullptr;

    static DialogAnswers Of(game::UIBasePanel& panel);
    engine::SceneObject* CancelObject() const;   // where the hint belongs; none if cancel does nothing
};

// Whether a row of a list is there and, with `bToBuy`, can be paid.
bool IsIsUIItemAvailable(const game::UIItem* item, bool bToBuy = false);

// Does a tile action to a node of the tree or a row of a store, if that takes it. A row that stands for a tile leads
// there.
bool TryTriggerIUINode(game::IUINode& node, int verb);

}   // namespace Tarn::Quill::Gamepad
