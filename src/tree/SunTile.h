#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "tree/IUINode.h"

namespace engine {
class ShapeRenderer;
class TextRenderer;
}

namespace game {

// The light at the root of the tree, from which the first entropy comes: each tap on it pays.
class SunTile final : public engine::Component,
                      public IUINode,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler {
public:
    static constexpr float RADIUS = 1.15f;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }

    void OnCreate() override;
    void OnFrame() override;

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;

private:
    void ShowName();

    engine::ShapeRenderer* light = nullptr;
    engine::TextRenderer* name = nullptr;
    engine::Tween pressing;
    float flash = 0;   // of the last tap
};

}   // namespace game
