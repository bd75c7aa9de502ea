#pragma once

#include "engine/canvas/Layout.h"

namespace engine {

// Places its members from left to right, each at the size that it prefers. A member that doesn't fit the width begins
// another line below. An empty member gets no gap.
class FlowLayout final : public LayoutGroup {
public:
    float heightInLine = 0.5f;   // where lower members stand in their line: 0 at the top, 1 at the bottom

    LayoutSize Measure(int axis) const override;   // the preferred width is that of a single line
    void Arrange(int axis) const override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    struct Line {
        std::vector<CanvasRect*> members;
        float width = 0;
        float Height() const;
    };
    std::vector<Line> LinesFor(float width) const;
    float HeightOf(std::span<const Line> lines) const;
};

}   // namespace engine
