#pragma once

#include "authoring/editor/NodeCanvas.h"

namespace game::AITreeGen {

// What pointer, wheel and keys do on the canvas. The left button selects, moves and connects; the others pan, or open
// the menu if they are let go where they were pressed.
class CanvasInput final : public ToolPart,
                          public engine::PointerDownHandler,
                          public engine::PointerUpHandler,
                          public engine::DragHandler,
                          public engine::ScrollHandler {
public:
    void Build(engine::SceneObject& menuLayer);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnScroll(engine::PointerEvent& event) override;
    void OnFrame() override;

private:
    enum class Gesture { None, Panning, DraggingNodes, DraggingSelectionBox, DraggingNewConnection };

    void PressNode(const NodeView& view, const engine::PointerEvent& event);
    void PressBackground(const engine::PointerEvent& event);
    void EndGesture();
    void ShowMenu(engine::Vector2 screenPoint);
    void HotKeysCheck();
    engine::Vector2 WindowPointOf(engine::Vector2 screenPoint) const;
    engine::Vector2 CanvasPointOf(engine::Vector2 screenPoint) const;

    NodeCanvas* canvas = nullptr;
    engine::ContextMenu* menu = nullptr;
    engine::SceneObject* setStartEntry = nullptr;

    Gesture gesture = Gesture::None;
    engine::Vector2 grabbed{0, 0};     // the point of the canvas at which the gesture began
    engine::Vector2 menuPoint{0, 0};   // the point of the screen at which the menu was opened
    engine::Ref<Node> pressedNode;     // the last press was on it; none if that was elsewhere
};

}   // namespace game::AITreeGen
