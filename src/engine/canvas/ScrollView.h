#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointers.h"

namespace engine {

// Moves a content that is larger than its view: by dragging, with the wheel and from code. The view is this object's
// own rectangle. Lists hang from the top of their view, rows from its left side.
class ScrollView : public Component,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    enum class Movement {
        Free,      // anywhere
        Elastic,   // a little over the ends, and back
        Clamped,   // never over the ends
    };

    bool horizontal = false, vertical = true;
    Movement movement = Movement::Elastic;
    float elasticity = 0.1f;       // seconds, more or less, that it takes to come back
    bool inertia = true;           // goes on when it is let go
    float deceleration = 0.135f;   // the part of the speed that is left after a second
    float wheelStep = 60;          // units to a notch
    bool hasPages = false;         // comes to rest where whole views of content stand

    CanvasRect& Content() const;
    void SetContent(CanvasRect& content) { ownContent = content; }
    CanvasRect& View() const { return RectOf(object()); }

    void StopMovement();

    // From (0, 0) at the lower left end to (1, 1) at the upper right: a list that shows its top is at 1.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    bool CanScroll(int axis) const;   // whether the content is larger than the view

    // Brings something on the content into sight.
    void Show(const CanvasRect& part, Duration duration = {});
    int Page(int axis) const;
    void ShowPage(int page, Duration duration);

    Event<> OnScrolled;

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void OnAfterFrame() override;
    void OnDisable() override;

protected:
    // All changes of place go through here; the position is the content's anchored one.
    virtual void SetContentPosition(Vector2 position);
    Rect ContentBounds() const;   // in the view's space

private:
    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
    float Excess(int axis, float moved) const;
    void GlideTo(Vector2 position, Duration duration);

    Ref<CanvasRect> ownContent;
    Vector2 velocity{0, 0};   // units a second
    Vector2 lastPosition{0, 0};
    Vector2 pointerStart{0, 0}, contentStart{0, 0};
    Vector2 wheelLeft{0, 0};   // what the wheel has asked for and is still to come
    bool isDragging = false;
    Tween gliding;
};

// Shows how much of a content is in sight, and where; the bar can be dragged. It stands on its track, and is hidden
// while there is nothing to scroll.
class ScrollBar final : public Component, public PotentialDragHandler, public DragHandler {
public:
    Ref<ScrollView> scroll;
    Ref<CanvasRect> bar;
    int axis = 1;

    void OnPotentialDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnAfterFrame() override;

private:
    float grabbed = 0;   // where the bar was taken, from its lower end
};

}   // namespace engine
