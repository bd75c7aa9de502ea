#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/render/Shape.h"

namespace engine {

// Collects the shapes of a graphic, in the space of its rectangle: (0, 0) is the pivot.
class Painter {
public:
    void Add(const Shape& shape) { shapes.push_back(shape); }
    void Add(std::span<const Shape> more) { shapes.insert(shapes.end(), more.begin(), more.end()); }
    // Adds a mesh below the shapes. "_Color" among the overrides fades with the canvas groups.
    void Add(std::shared_ptr<const Mesh> mesh, std::shared_ptr<const Material> material,
             const Matrix& place = Matrix(1), Properties overrides = {});

private:
    friend class Canvas;
    friend class Graphic;
    void Finish(const Matrix& place, float alpha, const Rect& clip, float clipRadius);

    std::vector<Shape> shapes;
    std::vector<ShapeList::Special> specials;
};

// Something that is seen on a canvas. Derived classes draw themselves in Draw() and call MarkChanged() when they look
// different; until then they are not drawn again.
class Graphic : public CanvasPart {
public:
    const Color& GetColor() const { return color; }
    void SetColor(const Color& color);
    void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }

    bool takesPointer = true;   // pointers meet the graphic, and nothing below it
    Margins pointerMargins;     // how much smaller the graphic is for pointers; negative margins make it larger

    virtual void Draw(Painter& painter) = 0;
    // The size that its contents have by themselves.
    virtual Vector2 NaturalSize() { return {0, 0}; }
    virtual float NaturalHeight(float /*width*/) { return NaturalSize().y; }

    void OnEnable() override;

protected:
    void MarkChanged();   // the graphic has to be drawn again
    void MarkResized();   // the graphic has to be drawn again, and has another natural size
    virtual void OnColorChanged() { MarkChanged(); }
    void CopyGraphicTo(Graphic& copy) const;

private:
    friend class Canvas;
    friend class CanvasRect;
    void JoinParts(Parts& parts) override { parts.graphics.push_back(this); }
    void Paint();
    bool IsMetAt(Vector2 canvasPoint) const;

    Color color;
    bool changed = true;
    Painter drawn;                // the shapes that the canvas has now
    size_t first = 0, room = 0;   // its shapes in the canvas's list
};

// An invisible graphic that takes pointers: the free space of a list, the backdrop that closes a panel.
class TouchArea final : public Graphic {
public:
    void Draw(Painter&) override {}
};

Tween ColorTo(Graphic& graphic, const Color& color, Duration duration);
Tween FadeTo(Graphic& graphic, float alpha, Duration duration);

}   // namespace engine
