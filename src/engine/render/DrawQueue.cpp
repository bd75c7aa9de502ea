#include "engine/render/DrawQueue.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshDrawer.h"

namespace engine {

void DrawQueue::Clear(const Camera& camera, Purpose newPurpose) {
    purpose = newPurpose;
    shapes.clear();
    singles.clear();
    open.clear();
    crowdCount = 0;
    eye = camera.object().WorldPosition();
    pixelsAtOne = camera.Projection()[1][1] * camera.DrawnSize().y * 0.5f;
    // A soft shadow shows only a quarter of the detail.
    if (purpose == Purpose::Shadow) pixelsAtOne /= 4;
    // Things on a stage are shown alone, so they are drawn in their finest size.
    if (camera.stage) pixelsAtOne = std::numeric_limits<float>::infinity();
    hasPerspective = camera.hasPerspective;
}

float DrawQueue::PixelsPerUnitOf(const Matrix& place) const {
    float pixels = pixelsAtOne * glm::length(Vector3(place[1]));
    return hasPerspective ? pixels / std::max(glm::distance(eye, Vector3(place[3])), 1e-6f) : pixels;
}

void DrawQueue::Add(std::span<const Shape> more) {
    if (purpose == Purpose::Picture) shapes.insert(shapes.end(), more.begin(), more.end());
}

void DrawQueue::Add(const ShapeList& list, const Matrix& place) {
    if (purpose == Purpose::Picture) singles.push_back({.before = shapes.size(), .list = &list, .place = place});
}

void DrawQueue::Add(const Mesh& mesh, size_t part, const MeshCopy& copy, const Material& material,
                    std::initializer_list<const Properties*> overrides) {
    Single single{.before = shapes.size(), .mesh = &mesh, .material = &material, .part = part, .crowd = crowdCount};
    std::copy_n(overrides.begin(), std::min(overrides.size(), single.overrides.size()), single.overrides.begin());
    if (purpose == Purpose::Shadow) {
        if (!material.castsShadow) return;
        // A shader that dissolves parts of a mesh also draws its shadow.
        static const std::shared_ptr<Material> still = Material::Find("shadow"),
                                               alive = Material::Find("living shadow");
        if (!material.Has("DISSOLVE")) {
            single.material = (!mesh.stirs.empty() && material.Has("ALIVE") ? alive : still).get();
            single.overrides = {};
        }
    }

    bool isOneOfMany = material.queue < Material::TRANSPARENT &&
                       std::ranges::all_of(single.overrides, [](auto* own) { return !own || own->IsEmpty(); });
    if (isOneOfMany) {
        Open kind{&mesh, single.material, part, glm::determinant(glm::mat3(copy.place)) < 0};
        auto found = std::ranges::find(open, kind, &std::pair<Open, size_t>::first);
        if (found != open.end()) return crowds[found->second].push_back(copy);
        open.emplace_back(kind, single.crowd);
    }
    if (++crowdCount > crowds.size()) crowds.emplace_back();
    crowds[single.crowd].assign(1, copy);
    singles.push_back(single);
}

void DrawQueue::KeepLargest(size_t calls) {
    if (singles.size() <= calls) return;
    for (Single& single : singles) {
        for (const MeshCopy& copy : crowds[single.crowd])
            single.area += std::pow(single.mesh->Radius() * PixelsPerUnitOf(copy.place), 2.f);
    }
    std::ranges::stable_sort(singles, std::greater(), &Single::area);
    singles.resize(calls);
}

size_t DrawQueue::TriangleCount() const {
    size_t corners = 0;
    for (const Single& single : singles) {
        if (!single.mesh) continue;
        auto [first, end] = single.mesh->Part(single.part);
        corners += (end - first) * crowds[single.crowd].size();
    }
    return corners / 3;
}

size_t DrawQueue::Prepare(const Matrix& toPixels, float pixelsPerUnit) {
    cuts.clear();
    for (const Single& single : singles) cuts.push_back(single.before);
    sorter.Sort(shapes, cuts, toPixels, pixelsPerUnit);
    return sorter.Runs().size() + singles.size();
}

void DrawQueue::DrawSingle(const Single& single, const Matrix& toScreen, float pixelsPerUnit) const {
    if (single.mesh) {
        MeshDrawer::Draw(*single.mesh, single.part, crowds[single.crowd], *single.material, single.overrides);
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
