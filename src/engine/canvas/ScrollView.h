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
                   public GlideHandler,
                   public ScrollHandler {
public:
    enum class Movement {
        Free,      // the content can be moved anywhere
        Elastic,   // the content may go a little over its ends, and comes back
        Clamped,   // the content never goes over its ends
    };

    bool horizontal = false, vertical = true;
    Movement movement = Movement::Elastic;
    float elasticity = 0.1f;       // seconds, more or less, that the content takes to come back
    bool inertia = true;           // the content moves on when it is let go
    float deceleration = 0.135f;   // the part of the speed that is left after a second
    float wheelStep = 60;          // units to a notch
    bool hasPages = false;         // the content stops only at whole pages, each as large as the view

    CanvasRect& Content() const;
    void SetContent(CanvasRect& content) { ownContent = content; }
    CanvasRect& View() const { return RectOf(object()); }

    void StopMovement();

    // The place of the view on its content, from (0, 0) at the lower left end to (1, 1) at the upper right: a list that
    // shows its top is at 1.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    bool CanScroll(int axis) const;   // whether the content is larger than the view

    // Brings something on the content into sight, clear of the ends at which the view fades out.
    void Show(const CanvasRect& part, Duration duration = {});
    int Page(int axis) const;
    void ShowPage(int page, Duration duration);
    bool IsGliding() const { return gliding.IsRunning(); }   // to what it was told to show
    bool IsMovedByPlayer() const { return isDragging || wheelLeft != Vector2(0); }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    bool StopGliding(PointerEvent& event) override;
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
    Vector2 wheelLeft{0, 0};   // the part of the wheel's movement that is still to come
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
