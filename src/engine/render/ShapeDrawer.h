#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/Shape.h"

namespace engine {

// Sends shapes to the graphics card: a few thousand in one call, as long as they share four textures.
class ShapeDrawer {
public:
    // `place` maps the list's units to the screen (-1 to 1); a unit has so many pixels, where there is perspective at
    // distance 1. The card keeps its copy until the list changes.
    static void Draw(const ShapeList& shapes, const Matrix& place, float pixelsPerUnit);

    // For shapes that change every frame.
    static void Draw(std::span<const Shape> shapes, const Matrix& place, float pixelsPerUnit);

    static int Calls() { return calls; }   // since the program started

private:
    static int calls;
};

}   // namespace engine
