/*
 * Turns what a graphic draws into lists that a canvas can show. Paint() empties the kept lists,
 * lets Draw() fill them in the space of the rectangle, and has Finish() move, clip and fade the
 * result with the values inherited from above. Setters only mark the graphic as changed, so
 * several changes before the next painting are drawn together.
 */
#include "engine/canvas/Graphic.h"

namespace engine {

static const PropertyId COLOR("_Color");

void Painter::Add(std::shared_ptr<const Mesh> mesh, std::shared_ptr<const Material> material, const Matrix& place,
                  Properties overrides) {
    specials.push_back({0, std::move(mesh), std::move(material), place, {}, std::move(overrides)});
}

// The alpha is the upper byte, and 0.5 rounds it: 255 at half alpha gives 127.5 and becomes 128.
// `alpha` must stay within 0 and 1, or the shift drops bits of the product.
static Color32 Faded(Color32 color, float alpha) {
    color.value = (color.value & 0xffffff) | uint32_t(float(color.value >> 24) * alpha + 0.5f) << 24;
    return color;
}

// An invisible shape over the whole screen would cost as much as a visible one.
static bool IsInvisible(const Shape& shape) {
    return ((shape.color.value | shape.bottom.value | shape.border.value | shape.glow.value) >> 24) == 0;
}

// Works on the lists in place, so it may run only once after each Draw(); a second run would move
// and fade everything twice.
void Painter::Finish(const Matrix& place, float alpha, const Rect& clip, float clipRadius) {
    for (Shape& shape : shapes) {
        shape.Transform(place);
        shape.clip = clip;
        shape.clipRadius = clipRadius;
        if (alpha == 1) continue;
        shape.color = Faded(shape.color, alpha);
        shape.bottom = Faded(shape.bottom, alpha);
        shape.border = Faded(shape.border, alpha);
        shape.glow = Faded(shape.glow, alpha);
    }
    // Comes after the fading, so that shapes which a canvas group has faded to nothing are dropped
    // too.
    std::erase_if(shapes, IsInvisible);
    for (ShapeList::Special& special : specials) {
        special.place = place * special.place;
        special.clip = clip;
        if (special.overrides.Has(COLOR)) special.overrides.Set(COLOR, special.overrides.GetColor(COLOR).Faded(alpha));
    }
}

void Graphic::OnEnable() {
    CanvasPart::OnEnable();
    changed = true;
}

void Graphic::SetColor(const Color& value) {
    if (color == value) return;
    color = value;
    OnColorChanged();
}

void Graphic::MarkChanged() {
    if (std::exchange(changed, true)) return;
    MarkDrawing();
}

void Graphic::MarkResized() {
    // Stands apart from MarkChanged(), which returns early if the graphic is already marked and
    // would then swallow the news of another size.
    MarkWanted();
    MarkChanged();
}

void Graphic::Paint() {
    drawn.shapes.clear();
    drawn.specials.clear();
    const CanvasRect::Inherited& inherited = rect().inherited;
    // Graphics out of sight, such as most rows of a long list, are left out. This margin is for glows and texts, which
    // may reach over their rectangle.
    constexpr float REACH = 100;
    // Returning here leaves both lists empty, so nothing of an earlier painting remains.
    if (inherited.alpha <= 0 || !inherited.clip.Overlaps(rect().AreaIn(inherited.place).Grown(REACH))) return;
    Draw(drawn);
    drawn.Finish(inherited.place, inherited.alpha, inherited.clip, inherited.clipRadius);
}

bool Graphic::IsMetAt(Vector2 point) const {
    const CanvasRect& own = rect();
    const CanvasRect::Inherited& inherited = own.inherited;
    if (!inherited.blocksPointer || !inherited.clip.Contains(point)) return false;
    // The point is taken back into the space of the rectangle, where the pivot is (0, 0). With a
    // size of 100 x 40 and a pivot in the middle, the area starts at (-50, -20) before the margins
    // narrow it.
    Vector2 local(glm::inverse(inherited.place) * Vector4(point, 0, 1));
    Vector2 corner = -own.pivot * own.size;
    Rect area{corner + Vector2(pointerMargins.left, pointerMargins.bottom),
              corner + own.size - Vector2(pointerMargins.right, pointerMargins.top)};
    return area.Contains(local);
}

void Graphic::CopyGraphicTo(Graphic& copy) const {
    copy.SetColor(color);
    copy.takesPointer = false;
}

Tween ColorTo(Graphic& graphic, const Color& color, Duration duration) {
    return Drive(graphic, duration, [&graphic, color, from = std::optional<Color>()](float t) mutable {
        // The first step reads the starting colour, not the call that makes the tween, so changes
        // made in between are respected.
        if (!from) from = graphic.GetColor();
        graphic.SetColor(Mix(*from, color, t));
    });
}

Tween FadeTo(Graphic& graphic, float alpha, Duration duration) {
    return DriveTo(
        graphic, alpha, duration, [&graphic] { return graphic.GetColor().a; },
        [&graphic](float now) { graphic.SetAlpha(now); });
}

}   // namespace engine
