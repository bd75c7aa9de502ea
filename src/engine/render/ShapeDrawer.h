#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/ShapeSorter.h"

namespace engine {

// Shapes on the graphics card.
class ShapeBuffer {
public:
    void Fill(std::span<const Shape> shapes, GLenum use);
    // `toScreen` maps the shapes' units to the screen (-1 to 1); a unit has `pixelsPerUnit` pixels, with perspective at
    // distance 1.
    void Draw(const ShapeRun& run, const Matrix& toScreen, float pixelsPerUnit) const;

    std::vector<ShapeRun> runs;
    uint64_t version = 0;

private:
    GpuObject buffer{GpuObject::BufferObject}, vertices{GpuObject::VertexArray};
};

// Draws lists that seldom change: the graphics card keeps its copy of a list until the list changes.
class ShapeDrawer {
public:
    // `place` puts the list into the space that `toScreen` maps to the screen.
    static void Draw(const ShapeList& shapes, const Matrix& toScreen, const Matrix& place, float pixelsPerUnit);
};

}   // namespace engine
