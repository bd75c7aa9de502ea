#include "engine/render/DrawQueue.h"

#include "engine/render/MeshDrawer.h"

namespace engine {

void DrawQueue::Clear(Purpose newPurpose) {
    purpose = newPurpose;
    shapes.clear();
    singles.clear();
}

void DrawQueue::Add(std::span<const Shape> more) {
    if (purpose == Purpose::Picture) shapes.insert(shapes.end(), more.begin(), more.end());
}

void DrawQueue::Add(const ShapeList& list, const Matrix& place) {
    if (purpose == Purpose::Picture) singles.push_back({.before = shapes.size(), .list = &list, .place = place});
}

void DrawQueue::Add(const Mesh& mesh, size_t part, const Matrix& place, const Material& material,
                    std::initializer_list<const Properties*> overrides) {
    if (purpose == Purpose::Shadow && !material.castsShadow) return;
    static const std::shared_ptr<Material> shadow = Material::Find("shadow");
    Single single{.before = shapes.size(), .mesh = &mesh, .material = &material, .part = part, .place = place};
    // What moves by its shader casts a moving shadow.
    if (purpose == Purpose::Shadow && !material.Has("SWAY") && !material.Has("ALIVE")) {
        single.material = shadow.get();
    } else {
        std::copy_n(overrides.begin(), std::min(overrides.size(), single.overrides.size()), single.overrides.begin());
    }
    singles.push_back(single);
}

size_t DrawQueue::Prepare(const Matrix& toPixels, float pixelsPerUnit) {
    cuts.clear();
    for (const Single& single : singles) cuts.push_back(single.before);
    sorter.Sort(shapes, cuts, toPixels, pixelsPerUnit);
    return sorter.Runs().size() + singles.size();
}

void DrawQueue::DrawSingle(const Single& single, const Matrix& toScreen, float pixelsPerUnit) const {
    if (single.mesh) {
        MeshDrawer::Draw(*single.mesh, single.part, single.place, *single.material, single.overrides);
    } else {
        glEnable(GL_DEPTH_TEST);
        glDepthMask(false);
        ShapeDrawer::Draw(*single.list, toScreen, single.place, pixelsPerUnit * glm::length(Vector3(single.place[0])));
    }
}

void DrawQueue::Draw(const Matrix& toScreen, float pixelsPerUnit) {
    if (!buffer) buffer = std::make_unique<ShapeBuffer>();
    if (!shapes.empty()) buffer->Fill(shapes, GL_STREAM_DRAW);
    auto single = singles.begin();
    for (const ShapeRun& run : sorter.Runs()) {
        for (; single < singles.begin() + ptrdiff_t(run.cut); ++single) DrawSingle(*single, toScreen, pixelsPerUnit);
        // Solid things hide what lies behind them; flat things don't.
        glEnable(GL_DEPTH_TEST);
        glDepthMask(false);
        buffer->Draw(run, toScreen, pixelsPerUnit);
    }
    for (; single != singles.end(); ++single) DrawSingle(*single, toScreen, pixelsPerUnit);
}

}   // namespace engine
