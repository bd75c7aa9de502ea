#pragma once

#include "engine/render/Shape.h"

namespace engine {

// Shapes that go to the graphics card in one call: all of one kind, with the same texture.
struct ShapeRun {
    size_t first = 0, count = 0;
    size_t cut = 0;   // how many of the cuts lie before this run
    ShapeKind kind = ShapeKind::Box;
    bool hasEffects = false;
    bool isClipped = false;   // true if any of the shapes is clipped
    uint32_t texture = 0;

    bool IsLike(const ShapeRun& other) const {
        return cut == other.cut && kind == other.kind && hasEffects == other.hasEffects && texture == other.texture;
    }
};

// Puts shapes in an order in which few calls draw them all. Shapes that lie over one another keep their order, so the
// picture stays the same: of a hundred tiles, first come all lenses, then all icons, then all letters.
class ShapeSorter {
public:
    // At a cut, something else is drawn before the shape of this number. `toPixels` tells where shapes lie in the
    // picture, and `pixelsPerUnit` how long a unit is there at distance 1; lists know neither, and don't need to.
    void Sort(std::vector<Shape>& shapes, std::span<const size_t> cuts, const Matrix& toPixels = Matrix(1),
              float pixelsPerUnit = 1);

    const std::vector<ShapeRun>& Runs() const { return runs; }

private:
    size_t Place(const Shape& shape, size_t cut, const std::optional<Rect>& area);

    // The last run that drew into each part of the picture. Parts that are PARTS apart share an entry.
    static constexpr int PARTS = 64, PART_SIZE = 32;
    std::array<uint32_t, PARTS * PARTS> lastRun;

    std::vector<ShapeRun> runs;
    std::vector<uint32_t> runOf;   // the run of each shape
    std::vector<Shape> sorted;
};

}   // namespace engine
