#pragma once

#include "engine/canvas/Image.h"

namespace Quill::UI {

// Progress, as a rounded bar or a ring. The bar can be cut into segments, and can highlight a part of its length, such
// as what an upgrade would add. However many segments there are, they cost two or three shapes.
class QuillFillBar final : public engine::Graphic {
public:
    // How full the bar is, and from where it fills. Its colour is the graphic's.
    const engine::Fill& GetFill() const { return fill; }
    void SetFill(const engine::Fill& newFill) { Set(fill, newFill); }
    void SetFillAmount(float amount);

    void SetSegments(int count);   // less than 2 count as 1
    void SetSegmentSpacing(float spacing);
    void SetSegmentBackground(bool segmented) { Set(segmentBackground, segmented); }
    void SetBackgroundColor(const engine::Color& color) { Set(backgroundColor, color); }
    void SetCornerRadius(float radius) { Set(cornerRadius, NonNegative(radius)); }
    void SetThickness(float width) { Set(thickness, NonNegative(width)); }   // the width of a ring
    void SetInset(float margin) { Set(inset, NonNegative(margin)); }   // the margin between the background and the fill

    // Highlights a part of the bar: from where to where, as fractions of the bar, and how strongly.
    void SetFillHighlight(float start, float end, float intensity, const engine::Color& tint = engine::WHITE);

    // A bar or a ring of this size, in segments with gaps between them.
    struct Layer {
        engine::Vector2 size{0, 0};
        float radius = 0;   // the radius of the corners; for a ring, its inner radius
        int count = 1;
        float gap = 0;
    };
    // Null when there is no room for the background.
    std::optional<Layer> Background(engine::Vector2 size) const;
    std::optional<Layer> Filled(engine::Vector2 size) const;

    void Draw(engine::Painter& painter) override;
    engine::Vector2 NaturalSize() override;
    void CopyLookTo(engine::SceneObject& copy) const override;

    // --- For tests and tools

    void SetMaxSegments(int count);   // the bar isn't cut into more segments than these

private:
    struct Highlight {
        float start = 0, end = 0, intensity = 0;
        engine::Color tint;
        bool operator==(const Highlight&) const = default;
    };

    static float NonNegative(float value) { return std::isfinite(value) ? std::max(value, 0.0f) : 0; }
    template <class Value>
    void Set(Value& member, const Value& value) {
        if (std::exchange(member, value) != value) MarkChanged();
    }

    bool IsRing() const { return fill.method >= engine::FillMethod::Radial90; }
    int SegmentCount() const { return segments <= maxSegments ? segments : 1; }
    engine::Shape ShapeOf(const Layer& layer, const engine::Color& tint, float from, float to) const;

    engine::Fill fill;
    int segments = 1, maxSegments = 100;
    float segmentSpacing = 0;
    bool segmentBackground = false;
    engine::Color backgroundColor{0.12f, 0.12f, 0.12f, 1};
    float cornerRadius = 8, thickness = 12, inset = 2;
    Highlight highlight;
};

}   // namespace Quill::UI
