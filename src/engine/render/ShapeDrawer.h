#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/Shape.h"

namespace engine {

// Shapes that go to the graphics card in one call, with the textures that they share.
struct ShapeRun {
    static constexpr size_t TEXTURES = 4;

    size_t first = 0, count = 0;
    std::array<uint32_t, TEXTURES> textures{};
};

// Finds what can be drawn together, and tells each shape the place of its texture there. A run ends where a fifth
// texture is needed and at the cuts, where something else is drawn in between.
void SplitIntoRuns(std::span<Shape> shapes, std::span<const size_t> cuts, std::vector<ShapeRun>& runs);

// Shapes on the graphics card.
class ShapeBuffer {
public:
    void Fill(std::span<const Shape> shapes, GLenum use);
    // `toScreen` maps the shapes' units to the screen (-1 to 1); one has so many pixels, where there is perspective at
    // distance 1.
    void Draw(const ShapeRun& run, const Matrix& toScreen, float pixelsPerUnit) const;

    std::vector<ShapeRun> runs;
    uint64_t version = 0;

private:
    GpuObject buffer{GpuObject::BufferObject}, vertices{GpuObject::VertexArray};
};

// Draws lists that seldom change: the graphics card keeps its copy until they do.
class ShapeDrawer {
public:
    // `place` puts the list into the space that `toScreen` maps to the screen.
    static void Draw(const ShapeList& shapes, const Matrix& toScreen, const Matrix& place, float pixelsPerUnit);
};

}   // namespace engine
