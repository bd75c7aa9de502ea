/*
 * Draws a progress bar or ring as up to three shapes on top of each other: background, fill and
 * highlight. The setters go through Set, which marks the graphic as changed only when a value
 * differs. Draw asks Background and Filled for the measures, and ShapeOf turns each result into a
 * shape with its axes, colours and segments. Filled builds on Background, so no fill appears where
 * the background has no room.
 */
#include "ui/kit/QuillFillBar.h"

namespace Quill::UI {

using engine::Vector2;

void QuillFillBar::SetFillAmount(float amount) {
    engine::Fill changed = fill;
    changed.amount = amount;
    SetFill(changed);
}

void QuillFillBar::SetSegments(int count) { Set(segments, std::max(count, 1)); }

// More segments than this aren't reduced to it but drawn as one: 120 segments at a maximum of 100
// give an undivided bar.
void QuillFillBar::SetMaxSegments(int count) { Set(maxSegments, std::max(count, 1)); }

void QuillFillBar::SetSegmentSpacing(float spacing) { Set(segmentSpacing, NonNegative(spacing)); }

void QuillFillBar::SetFillHighlight(float start, float end, float intensity, const engine::Color& tint) {
    auto fraction = [](float value) { return std::min(NonNegative(value), 1.0f); };
    Highlight wanted{fraction(start), fraction(end), fraction(intensity), tint};
    // A highlight that would show nothing is stored as the default one, so that changing one empty
    // highlight into another causes no new drawing.
    bool isEmpty = wanted.end <= wanted.start || wanted.intensity == 0;
    Set(highlight, isEmpty ? Highlight() : wanted);
}

// -- The parts of a bar

std::optional<QuillFillBar::Layer> QuillFillBar::Background(Vector2 size) const {
    if (size.x <= 0 || size.y <= 0) return {};
    int count = segmentBackground ? SegmentCount() : 1;
    float half = std::min(size.x, size.y) / 2;
    if (IsRing()) {
        float inner = std::max(half - thickness, 0.0f);
        if (half <= inner) return {};
        // The circumference halfway between the two radii, shared by the segments: radii of 24 and
        // 12 with 4 segments give about 28 each. A wider gap is cut to that.
        float room = std::numbers::pi_v<float> * (half + inner) / float(count);
        return Layer{Vector2(half * 2), inner, count, count > 1 ? std::min(segmentSpacing, room) : 0};
    }
    float length = fill.method == engine::FillMethod::Vertical ? size.y : size.x;
    // A bar has one gap fewer than it has segments, so 100 units with 5 segments allow gaps of up
    // to 25.
    return Layer{size, std::min(cornerRadius, half), count,
                 count > 1 ? std::min(segmentSpacing, length / float(count - 1)) : 0};
}

std::optional<QuillFillBar::Layer> QuillFillBar::Filled(Vector2 size) const {
    std::optional<Layer> background = Background(size);
    if (!background || !(fill.amount > 0)) return {};
    Layer layer{background->size - Vector2(inset * 2), 0, SegmentCount(), 0};
    if (layer.size.x <= 0 || layer.size.y <= 0) return {};
    float room = 0;   // the room for each gap
    if (IsRing()) {
        float outer = layer.size.x / 2;
        // A ring loses the inset at both edges, but a full disc has no inner edge and stays filled
        // to its centre.
        layer.radius = background->radius > 0 ? background->radius + inset : 0;
        if (outer <= layer.radius) return {};
        room = std::numbers::pi_v<float> * (outer + layer.radius) / float(layer.count);
    } else {
        layer.radius = std::max(background->radius - inset, 0.0f);
        float length = fill.method == engine::FillMethod::Vertical ? layer.size.y : layer.size.x;
        room = length / float(std::max(layer.count - 1, 1));
    }
    if (layer.count > 1) layer.gap = segmentSpacing;
    if (layer.count > 1 && layer.gap >= room) return {};   // nothing is left between the gaps
    return layer;
}

// -- How the bar is drawn

// The shape lies so that a bar runs to the right in its own space, and a ring clockwise from its top.
engine::Shape QuillFillBar::ShapeOf(const Layer& layer, const engine::Color& tint, float from, float to) const {
    engine::Shape shape;
    Vector2 size = layer.size;
    if (IsRing()) {
        constexpr Vector2 ORIGINS[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
        Vector2 top = ORIGINS[std::clamp(fill.origin, 0, 3)];
        shape.up = engine::Vector3(top, 0);
        // Counterclockwise mirrors the shape: from the top, its right points to -x, so that what
        // runs clockwise in its own space runs the other way on the canvas.
        shape.right = fill.clockwise ? engine::Vector3(top.y, -top.x, 0) : engine::Vector3(-top.y, top.x, 0);
        shape.color = shape.bottom = engine::CLEAR;
        shape.border = tint;
        shape.borderWidth = size.x / 2 - layer.radius;
        shape.radius = size.x;
    } else {
        bool isVertical = fill.method == engine::FillMethod::Vertical;
        float direction = fill.origin == 1 ? -1.0f : 1.0f;
        shape.right = isVertical ? engine::Vector3(0, direction, 0) : engine::Vector3(direction, 0, 0);
        shape.up = isVertical ? engine::Vector3(1, 0, 0) : engine::Vector3(0, 1, 0);
        // The length lies on the shape's own x axis, so a standing bar of 10 by 80 is measured as
        // 80 by 10.
        if (isVertical) std::swap(size.x, size.y);
        shape.color = shape.bottom = tint;
        shape.radius = layer.radius;
    }
    shape.origin = engine::Vector3(rect().Area().Center(), 0);
    shape.rect = {size * -0.5f, size * 0.5f};
    shape.effect = engine::ShapeEffect::Segments;
    shape.effectValues = {float(IsRing() ? -layer.count : layer.count), layer.gap, from, to};
    return shape;
}

void QuillFillBar::Draw(engine::Painter& painter) {
    Vector2 size = rect().Size();
    std::optional<Layer> background = Background(size), filled = Filled(size);
    if (background && backgroundColor.a > 0) painter.Add(ShapeOf(*background, backgroundColor, 0, 1));
    if (!filled || GetColor().a <= 0) return;
    // The highlight ends with the fill: from 0.5 to 0.8 at an amount of 0.6 it covers 0.5 to 0.6,
    // and at 0.4 nothing.
    float amount = std::min(fill.amount, 1.0f), end = std::min(highlight.end, amount);
    painter.Add(ShapeOf(*filled, GetColor(), 0, amount));
    if (highlight.start >= end) return;
    painter.Add(ShapeOf(*filled, highlight.tint.Faded(highlight.intensity * GetColor().a), highlight.start, end));
}

Vector2 QuillFillBar::NaturalSize() { return IsRing() ? Vector2(thickness * 4) : Vector2(thickness * 8, thickness); }

void QuillFillBar::CopyLookTo(engine::SceneObject& copy) const {
    copy.Add<QuillFillBar>([&](QuillFillBar& bar) {
        // A new field that changes the look must be copied here too, or the copy keeps its
        // default.
        CopyGraphicTo(bar);
        bar.fill = fill;
        bar.segments = segments;
        bar.maxSegments = maxSegments;
        bar.segmentSpacing = segmentSpacing;
        bar.segmentBackground = segmentBackground;
        bar.backgroundColor = backgroundColor;
        bar.cornerRadius = cornerRadius;
        bar.thickness = thickness;
        bar.inset = inset;
        bar.highlight = highlight;
    });
}

}   // namespace Quill::UI
