#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

// Two panes side by side. One has a width of its own, which the player changes by dragging the unseen line between
// them; the other gets the rest.
class SplitView final : public Component {
public:
    enum class Side { Left, Right };

    // The new view fills its parent, and lets pointers through to the objects below its panes.
    static SplitView& AddTo(SceneObject& parent, std::string name, Side fixedSide, float width);

    float leastWidth = 240;   // the least width to which a pane can be dragged

    SceneObject& FixedPane() const { return fixedPane->object(); }
    SceneObject& OtherPane() const { return otherPane->object(); }

    float Width() const { return width; }   // the width of the fixed pane, also while that is collapsed
    void SetWidth(float width);
    bool IsCollapsed() const { return !FixedPane().IsActive(); }
    void SetCollapsed(bool collapsed);

private:
    class Divider;
    void DragTo(Vector2 screenPoint);
    void Arrange();

    Ref<CanvasRect> fixedPane, otherPane, divider;
    Side fixedSide = Side::Left;
    float width = 0;
};

}   // namespace engine
