/*
 * Draws a canvas's ground and the lines upon it. The layers are children of one pan-zoom
 * rectangle, so SetView moves and scales that rectangle and the things on the layers follow, while
 * the ground keeps its size and redraws its grid to match. Places on a layer count y downwards,
 * and Surface::Place turns them round for the engine.
 */
#include "authoring/editor/Surface.h"

#include "engine/render/Texture.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::AITreeGen {

Surface& Surface::AddTo(SceneObject& container) {
    return container.Add<Surface>(
        [&](Surface& surface) { surface.panZoom = AddRect(container, "pan-zoom").PlaceAt(TOP_LEFT, {0, 0}, {0, 0}); });
}

SceneObject& Surface::AddLayer(std::string name) { return AddRect(*panZoom, std::move(name)).object(); }

CanvasRect& Surface::AddThing(SceneObject& layer, std::string name) {
    return AddRect(layer, std::move(name)).PlaceAt(CENTER, {0, 0}, {0, 0});
}

void Surface::SetView(const PanZoom& newView) {
    if (std::exchange(view, newView) == newView) return;
    Place(*panZoom, view.position);
    panZoom->object().SetScale(view.scale);
    MarkChanged();
}

// Local points have y upwards, so both coordinates are measured afresh from the top left corner:
// in an area from (-400, -300) to (400, 300), the local point (0, 0) becomes (400, 300).
Vector2 Surface::WindowPointOf(Vector2 screenPoint) const {
    Vector2 point = rect().ToLocal(screenPoint);
    return {point.x - rect().Area().min.x, rect().Area().max.y - point.y};
}

void Surface::Draw(Painter& painter) {
    constexpr float CELL = 100;
    constexpr Color LINE = Look::NOTE.WithAlpha(0.07f);
    Rect area = rect().Area();
    painter.Add({.rect = area, .color = Color::Hex(0x070d16), .bottom = Color::Hex(0x0c1f29)});
    float step = CELL * view.scale;
    // glm::mod rounds down, so a canvas panned to -30 with a step of 100 starts its grid at 70,
    // inside the window.
    Vector2 first = glm::mod(view.position, step);
    for (float x = area.min.x + first.x; x < area.max.x; x += step)
        painter.Add({.rect = {{x, area.min.y}, {x + 1, area.max.y}}, .color = LINE});
    for (float y = area.max.y - first.y; y > area.min.y; y -= step)
        painter.Add({.rect = {{area.min.x, y - 1}, {area.max.x, y}}, .color = LINE});
}

void LineView::SetEnds(Vector2 from, Vector2 to) {
    constexpr float GRIP = 6;   // how far beside the line a pointer still meets it
    Surface::Place(rect(), (from + to) * 0.5f);
    // The y difference is swapped since the ends count y downwards but the angle turns
    // anticlockwise: from (0, 0) to (0, 100) gives -90 degrees.
    object().SetRotation(glm::angleAxis(std::atan2(from.y - to.y, to.x - from.x), Vector3(0, 0, 1)));
    if (std::exchange(length, glm::distance(from, to)) == length) return;
    // Things start without a size, so negative margins make the area that a pointer can meet.
    pointerMargins = {-length / 2, -length / 2, -GRIP, -GRIP};
    MarkChanged();
}

void LineView::SetDashed(bool dashed) {
    if (std::exchange(isDashed, dashed) != dashed) MarkChanged();
}

void LineView::Draw(Painter& painter) {
    constexpr float WIDTH = 2, HEAD = 16, DASH = 12;
    Shape line{.rect = Rect::Around({0, 0}, {length, WIDTH}), .color = GetColor()};
    if (isDashed) {
        line.effect = ShapeEffect::Segments;
        line.effectValues = {std::ceil(length / DASH), DASH / 2, 0, 1};
    }
    painter.Add(line);
    // The arrow's picture points down; a quarter turn lays it along the line.
    static const Sprite* arrow = FindSprite("ui/icons/down");
    if (!arrow) return;
    painter.Add({.right = {0, 1, 0},
                 .up = {-1, 0, 0},
                 .rect = Rect::Around({0, 0}, Vector2(HEAD)),
                 .uv = arrow->uv,
                 .color = GetColor(),
                 .texture = arrow->texture->Id(),
                 .layer = uint8_t(arrow->page)});
}

}   // namespace game::AITreeGen
