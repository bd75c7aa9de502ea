#include "engine/render/DrawQueue.h"

#include "engine/render/MeshDrawer.h"
#include "engine/render/ShapeDrawer.h"

namespace engine {

// Kept from frame to frame, so that a frame allocates nothing.
static std::vector<Shape>& Waiting() {
    static std::vector<Shape> shapes;
    return shapes;
}

static void PrepareForShapes() {
    // Solid things hide what lies behind them; flat things don't.
    glEnable(GL_DEPTH_TEST);
    glDepthMask(false);
}

void DrawQueue::Add(std::span<const Shape> shapes) { Waiting().insert(Waiting().end(), shapes.begin(), shapes.end()); }

void DrawQueue::Add(const ShapeList& shapes, const Matrix& place) {
    Flush();
    PrepareForShapes();
    ShapeDrawer::Draw(shapes, viewProjection * place, pixelsPerUnit * glm::length(Vector3(place[0])));
}

void DrawQueue::Add(const Mesh& mesh, size_t part, const Matrix& place, const Material& material,
                    std::initializer_list<const Properties*> overrides) {
    Flush();
    MeshDrawer::Draw(mesh, part, place, material, overrides);
}

void DrawQueue::Flush() {
    if (Waiting().empty()) return;
    PrepareForShapes();
    ShapeDrawer::Draw(Waiting(), viewProjection, pixelsPerUnit);
    Waiting().clear();
}

}   // namespace engine
