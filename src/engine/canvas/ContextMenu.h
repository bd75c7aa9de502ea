#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

// Makes a panel a menu that opens where the player points, wholly within its parent. A press anywhere else closes it.
class ContextMenu final : public Component {
public:
    void ShowAt(Vector2 screenPoint);
    void Hide() { object().SetActive(false); }
    bool IsShown() const { return object().IsActive(); }

    void OnFrame() override;
};

}   // namespace engine
