#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/render/Shape.h"

namespace engine {

class ScreenLayer;

// A surface that rectangles and graphics stand on. A canvas on the screen has a reference resolution: a layout that is
// built for that size grows and shrinks with the window. A canvas in the world is as large as its rectangle, in units
// of the world.
//
// A canvas on another canvas is laid out with it and drawn by itself: above others, if it has an order of its own, or
// to keep graphics that change all the time apart from the others.
//
// Nothing is done for a canvas on which nothing changes.
class Canvas final : public CanvasPart {
public:
    enum class Space { Screen, World };

    Space space = Space::Screen;   // to be set before the canvas is switched on
    bool takesPointers = true;

    Canvas();
    ~Canvas() override;

    // The size in units that the screen shall have: its width if `match` is 0, its height if it is 1.
    void SetReference(Vector2 resolution, float match);
    Vector2 ReferenceResolution() const { return reference; }
    float ScaleFactor() const;   // pixels to a unit, on the screen

    // Convert between pixels, counted from the screen's lower left corner, and units of the canvas. A canvas in the
    // world is met through the uppermost camera that shows it.
    Vector2 FromScreen(Vector2 screenPoint) const;
    Vector2 ToScreen(const Vector3& canvasPoint) const;

    // Canvases with a higher order are drawn, and meet pointers, before the others.
    void SetOrder(int order);
    int Order() const;

    // LayOut() and Paint() bring everything up to date at once. The layout also happens by itself in every frame and
    // whenever somebody asks for a size, the painting when there is a window to draw in.
    void LayOut();
    void Paint();

    const ShapeList& Shapes() const;   // the shapes of the last painting

    // The uppermost object that a pointer at this place of the screen meets; null if there is none.
    SceneObject* Pick(Vector2 screenPoint);
    // All canvases that are switched on, the uppermost first.
    static std::vector<Canvas*> FromAbove();
    // A number that grows whenever something on any canvas has found another place.
    static uint64_t Changes();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

private:
    friend class CanvasRect;
    struct Drawing;

    void JoinParts(Parts& parts) override { parts.canvas = this; }
    Canvas& Top() const;   // the canvas at the bottom of those that stand on each other
    void Stand();          // puts this canvas on the screen or into the world, wherever the bottom canvas is
    void TakeSize();
    void NoteResized(CanvasRect& rect);
    void MarkOrder();
    void PlaceAll();
    void Place(CanvasRect& rect, const CanvasRect::Inherited& above, bool all);
    const std::vector<Graphic*>& Graphics();
    void Rebuild();

    Vector2 reference{1280, 720};
    float match = 1;
    std::optional<int> order;
    std::unique_ptr<Drawing> drawing;
};

// A canvas for the screen, at the top of a scene.
Canvas& AddCanvas(Scene& scene, std::string name, int order = 0);

// Fades, locks or hides from pointers an object and all on it.
class CanvasGroup final : public CanvasPart {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float alpha);   // kept between 0 and 1
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool interactable);
    bool BlocksPointer() const { return blocksPointer; }
    void SetBlocksPointer(bool blocks);
    bool IgnoresParents() const { return ignoresParents; }   // groups further up don't count then
    void SetIgnoresParents(bool ignores);

    void CopyLookTo(SceneObject& copy) const override;

private:
    void JoinParts(Parts& parts) override { parts.group = this; }

    float alpha = 1;
    bool interactable = true, blocksPointer = true, ignoresParents = false;
};

// Whether the object's own canvas group and those above it let the player use it.
bool IsInteractable(const SceneObject& object);

Tween FadeTo(CanvasGroup& group, float alpha, Duration duration);

// Objects on this one are seen, and met by pointers, only inside its rectangle.
class Clip final : public CanvasPart {
public:
    float Radius() const { return radius; }
    void SetRadius(float radius);
    // The length over which contents fade out at the upper and the lower end, instead of being cut there. With a fade,
    // the corners are not rounded.
    float Fade() const { return fade; }
    void SetFade(float height);
    const Margins& GetMargins() const { return margins; }
    void SetMargins(const Margins& margins);   // inwards; with negative margins, contents may stand over the edge

    void CopyLookTo(SceneObject& copy) const override;

private:
    friend class Canvas;
    void JoinParts(Parts& parts) override { parts.clip = this; }
    float Edge() const { return fade > 0 ? -fade : radius; }   // one number for both, as shapes take it

    float radius = 0, fade = 0;
    Margins margins;
};

}   // namespace engine
