#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Clip;
class Graphic;
class LayoutElement;
class LayoutGroup;
class SizeFitter;

// Corners, sides and the middle of a rectangle, as anchors and pivots name them.
constexpr Vector2 BOTTOM_LEFT{0, 0}, BOTTOM{0.5f, 0}, BOTTOM_RIGHT{1, 0};
constexpr Vector2 LEFT{0, 0.5f}, CENTER{0.5f, 0.5f}, RIGHT{1, 0.5f};
constexpr Vector2 TOP_LEFT{0, 1}, TOP{0.5f, 1}, TOP_RIGHT{1, 1};

struct Margins {
    float left = 0, right = 0, top = 0, bottom = 0;

    static constexpr Margins All(float margin) { return {margin, margin, margin, margin}; }
    constexpr Vector2 Size() const { return {left + right, top + bottom}; }
    bool operator==(const Margins&) const = default;
};

// What an object asks of the layout that it stands in, along one axis.
struct LayoutSize {
    float min = 0, preferred = 0, flexible = 0;

    void Add(const LayoutSize& next) {   // for a neighbour
        min += next.min;
        preferred += next.preferred;
        flexible += next.flexible;
    }
    void Cover(const LayoutSize& other) {   // for something in the same place
        min = std::max(min, other.min);
        preferred = std::max(preferred, other.preferred);
        flexible = std::max(flexible, other.flexible);
    }
};

// The rectangle of an object on a canvas. Its place follows from two anchors, which are points in its parent from (0,
// 0) at the lower left to (1, 1) at the upper right. Where the anchors differ, the rectangle grows with its parent.
//
//     AddRect(hud, "Bank").PlaceAt(TOP_LEFT, {18, -14}, {136, 58});
//     AddRect(panel, "Body").Fill(Margins::All(20));
//
// Sizes are never out of date: whoever asks for one gets it after a layout of what has changed. The object's position
// is that of the pivot, so moving the object moves the rectangle.
class CanvasRect final : public Component {
public:
    // -- Anchors. A new rectangle fills its parent.

    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; }
    Vector2 AnchoredPosition() const;   // from the pivot's place between the anchors to the pivot
    Vector2 SizeDelta() const;          // how much larger the rectangle is than the space between its anchors

    CanvasRect& SetAnchors(Vector2 min, Vector2 max);
    CanvasRect& SetAnchors(Vector2 both) { return SetAnchors(both, both); }
    CanvasRect& SetPivot(Vector2 pivot);
    CanvasRect& SetAnchoredPosition(Vector2 position);
    CanvasRect& SetSizeDelta(Vector2 delta);

    // Puts the rectangle at a corner, a side or the middle of its parent, with anchors and pivot there.
    CanvasRect& PlaceAt(Vector2 corner, Vector2 position, Vector2 size);
    CanvasRect& Fill(const Margins& margins = {});
    // These keep the anchors.
    CanvasRect& SetSize(Vector2 size);
    CanvasRect& SetWidth(float width);
    CanvasRect& SetHeight(float height);

    // -- Size and place

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Rect Area() const;                            // the pivot is at (0, 0)
    Rect AreaOnCanvas() const;                    // in the canvas's units; around all corners after a turn
    Rect AreaOnScreen() const;                    // in pixels
    Vector2 ToLocal(Vector2 screenPoint) const;   // in the space of Area()
    Vector2 ToScreen(Vector2 localPoint) const;

    Event<> OnResized;   // after a layout that changed the size

    // -- Neighbours

    Canvas* canvas() const { return home; }   // null while the object is hidden or on no canvas
    CanvasRect* Parent() const { return parent; }
    const std::vector<CanvasRect*>& Children() const;   // the children that are shown, the uppermost last

    // The size that its LayoutElement asks for, or else its contents. Axis 0 is the width, 1 the height.
    LayoutSize Wanted(int axis) const;
    float PreferredWidth() const { return Wanted(0).preferred; }
    float PreferredHeight() const { return Wanted(1).preferred; }

    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;
    void OnChildrenChanged() override;
    void OnMoved() override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    friend class Canvas;
    friend class CanvasPart;
    friend class Graphic;
    friend class LayoutGroup;

    // The components beside the rectangle that the canvas has to know.
    struct Parts {
        std::vector<Graphic*> graphics;
        Canvas* canvas = nullptr;
        CanvasGroup* group = nullptr;
        Clip* clip = nullptr;
        LayoutElement* element = nullptr;
        LayoutGroup* layout = nullptr;
        SizeFitter* fitter = nullptr;
    };
    // What a rectangle takes over from the objects above.
    struct Inherited {
        Matrix place{1};   // maps the rectangle's space to the canvas's
        float alpha = 1;
        bool blocksPointer = true;
        Rect clip{{-1e9f, -1e9f}, {1e9f, 1e9f}};
        float clipRadius = 0;
    };

    const Parts& GetParts() const;
    void Join(CanvasRect* newParent);
    void TakePosition();   // takes over the object's position
    Rect AreaIn(const Matrix& place) const;

    void MarkParts();
    void MarkChildren();
    void MarkWanted();    // call this when the contents ask for another size
    void MarkLayout();    // the rectangle, or something on it, has to be laid out
    void MarkPlace();     // the rectangle, with all on it, has another place or look
    void MarkDrawing();   // a graphic on this object, or on one below it, has changed

    LayoutSize Measure(int axis) const;
    float OwnSize(int axis) const;   // the size that its anchors or its fitter give
    void Resolve(int axis);
    void LayOut(int axis);   // lays out the children; the rectangle's own size is known by then

    Vector2 anchorMin{0, 0}, anchorMax{1, 1}, pivot{0.5f, 0.5f};
    Vector2 anchoredPosition{0, 0}, sizeDelta{0, 0};
    Vector2 size{0, 0};
    Vector2 hook{0, 0};           // the place between the anchors, from the parent's pivot
    Vector2 laidPosition{0, 0};   // the position that the object got from here
    Inherited inherited;

    Canvas* home = nullptr;
    CanvasRect* parent = nullptr;
    mutable std::vector<CanvasRect*> children;
    mutable Parts parts;
    mutable std::array<LayoutSize, 2> wanted{};
    mutable std::array<bool, 2> isMeasured{false, false};
    mutable bool childrenChanged = true, partsChanged = true;

    bool layoutChanged = true, placeChanged = true, drawingChanged = true;
    std::array<bool, 2> isResized{true, true};
    std::array<bool, 2> isDriven{false, false};   // along these axes, a layout decides the size
    bool keepsPlace = false;                      // true while the rectangle goes to another parent
};

// The base of components that stand beside a rectangle and change how its canvas looks.
class CanvasPart : public Component {
public:
    CanvasRect& rect() const;   // the object's rectangle, which is made at the first call

    void OnEnable() override { rect().MarkParts(); }
    void OnDisable() override { rect().MarkParts(); }

protected:
    friend class CanvasRect;
    virtual void JoinParts(CanvasRect::Parts& parts) = 0;

    void MarkWanted();
    void MarkLayout();
    void MarkPlace();
    void MarkDrawing();

    using Parts = CanvasRect::Parts;

private:
    mutable CanvasRect* ownRect = nullptr;
};

// An object with a rectangle.
CanvasRect& AddRect(SceneObject& parent, std::string name);
CanvasRect& AddRect(Component& parent, std::string name);
// The rectangle of an object. It gets one that fills its parent if it has none.
CanvasRect& RectOf(SceneObject& object);

// Tweens to another place or size. Each starts from where the rectangle is when the delay has passed.
Tween MoveAnchoredTo(CanvasRect& rect, Vector2 position, Duration duration);
Tween MoveAnchoredXTo(CanvasRect& rect, float x, Duration duration);
Tween MoveAnchoredYTo(CanvasRect& rect, float y, Duration duration);
Tween SizeDeltaTo(CanvasRect& rect, Vector2 delta, Duration duration);

}   // namespace engine
