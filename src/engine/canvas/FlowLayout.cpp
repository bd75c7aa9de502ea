#include "engine/canvas/FlowLayout.h"

namespace engine {

float FlowLayout::Line::Height() const {
    float height = 0;
    for (const CanvasRect* member : members) height = std::max(height, WantedBy(*member, 1).preferred);
    return height;
}

std::vector<FlowLayout::Line> FlowLayout::LinesFor(float width) const {
    constexpr float A_HAIR = 0.001f;
    std::vector<Line> lines;
    for (CanvasRect* member : Members()) {
        float own = WantedBy(*member, 0).preferred;
        float gap = !lines.empty() && lines.back().width > 0 && own > 0 ? spacing.x : 0;
        if (lines.empty() || lines.back().width + gap + own > width + A_HAIR) {
            lines.push_back({{member}, own});
        } else {
            lines.back().members.push_back(member);
            lines.back().width += gap + own;
        }
    }
    return lines;
}

float FlowLayout::HeightOf(std::span<const Line> lines) const {
    float height = 0;
    for (const Line& line : lines) height += line.Height() + spacing.y;
    return lines.empty() ? 0 : height - spacing.y;
}

void FlowLayout::CopyLookTo(SceneObject& copy) const {
    FlowLayout& flow = copy.Add<FlowLayout>();
    CopyGroupTo(flow);
    flow.heightInLine = heightInLine;
}

LayoutSize FlowLayout::Measure(int axis) const {
    float extra = padding.Size()[axis];
    if (axis == 1) {
        float height = HeightOf(LinesFor(Room(0))) + extra;
        return {height, height, 0};
    }
    auto widestLine = [this](float room) {
        float widest = 0;
        for (const Line& line : LinesFor(room)) widest = std::max(widest, line.width);
        return widest;
    };
    return {widestLine(0) + extra, widestLine(std::numeric_limits<float>::infinity()) + extra, 0};
}

void FlowLayout::Arrange(int axis) const {
    std::vector<Line> lines = LinesFor(Room(0));
    float top = axis == 1 ? StartOf(1, HeightOf(lines)) : 0;
    for (const Line& line : lines) {
        float left = StartOf(0, line.width), height = axis == 1 ? line.Height() : 0;
        for (CanvasRect* member : line.members) {
            float size = WantedBy(*member, axis).preferred;
            PlaceMember(*member, axis, axis == 0 ? left : top + (height - size) * heightInLine, size);
            if (size > 0) left += size + spacing.x;
        }
        top += height + spacing.y;
    }
}

}   // namespace engine
