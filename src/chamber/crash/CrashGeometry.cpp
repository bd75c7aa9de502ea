/*
 * Swaps the meshes of a scene for others while the crash runs, and puts the first ones back at the
 * end. GardenWireframe lays edge meshes over the renderers one by one as its progress grows;
 * PanelLights splits each mesh into its connected pieces and gives each piece a material slot, so
 * that it can be coloured alone. Both change renderers that belong to the scene, keep what they
 * replaced, and restore it in their destructors if the renderer still exists.
 */
#include "chamber/crash/CrashGeometry.h"

#include <numeric>

#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"

using namespace engine;

namespace game::FirstCrashVisuals {

namespace {

const PropertyId COLOR("_Color");

std::vector<MeshRenderer*> ShownMeshes(const SceneObject& root) {
    std::vector<MeshRenderer*> renderers = root.GetAllInChildren<MeshRenderer>();
    std::erase_if(renderers, [](const MeshRenderer* renderer) {
        return !renderer->IsEnabled() || !renderer->mesh || renderer->Queue() <= Material::BACKGROUND;
    });
    return renderers;
}

// `sphere` has the centre in x, y and z and the radius in w. Half a radius more is allowed, so
// that a mesh at the edge isn't missed.
bool IsInSight(const Camera& camera, const Vector4& sphere) {
    Vector3 place(camera.View() * Vector4(Vector3(sphere), 1));
    float halfHeight = std::abs(place.z) * std::tan(glm::radians(camera.fieldOfView) / 2), reach = sphere.w * 1.5f;
    return camera.WorldToScreen(Vector3(sphere)).z > -reach && std::abs(place.y) < halfHeight + reach &&
           std::abs(place.x) < halfHeight * camera.Aspect() + reach;
}

// Finds the pieces of a mesh: vertices belong together if a triangle joins them or if they lie in one place. Returns
// for each vertex the one that stands for its piece.
std::vector<uint32_t> FindPieces(const Mesh& mesh) {
    std::vector<uint32_t> roots(mesh.vertices.size());
    std::iota(roots.begin(), roots.end(), 0u);
    // Each step also shortens the path to the root, which keeps later searches fast.
    auto rootOf = [&](uint32_t vertex) {
        while (roots[vertex] != vertex) vertex = roots[vertex] = roots[roots[vertex]];
        return vertex;
    };
    auto join = [&](uint32_t one, uint32_t other) { roots[rootOf(one)] = rootOf(other); };

    std::map<std::array<long, 3>, uint32_t> places;
    for (uint32_t vertex = 0; vertex < roots.size(); ++vertex) {
        // Rounding to 1/10000 of a unit joins vertices that a mesh doubles at its seams.
        Vector3 place = mesh.vertices[vertex].position * 10000.f;
        join(vertex,
             places.try_emplace({std::lrint(place.x), std::lrint(place.y), std::lrint(place.z)}, vertex).first->second);
    }
    // i - i % 3 is the triangle's first corner: indices 6, 7 and 8 all join with the vertex at
    // index 6.
    for (size_t i = 0; i < mesh.indices.size(); ++i) join(mesh.indices[i], mesh.indices[i - i % 3]);
    for (uint32_t vertex = 0; vertex < roots.size(); ++vertex) roots[vertex] = rootOf(vertex);
    return roots;
}

}   // namespace

// -- Wireframes

GardenWireframe::GardenWireframe(const SceneObject& garden, const Camera& camera) {
    std::vector<std::pair<std::pair<float, float>, MeshRenderer*>> seen;
    for (MeshRenderer* renderer : ShownMeshes(garden)) {
        Vector4 extent = renderer->Extent();
        Vector3 place = camera.WorldToScreen(Vector3(extent));
        if (IsInSight(camera, extent)) seen.push_back({{place.x, place.y}, renderer});
    }
    // Sorts by screen x, then y, so the sweep crosses the picture from side to side.
    std::ranges::stable_sort(seen, {}, [](const auto& entry) { return entry.first; });
    for (auto [place, renderer] : seen) {
        candidates.emplace_back(renderer);
        // The ground's edges are found now, during the cut: later the search would make the sweep stop for a moment.
        if (!renderer->mesh->coarser) EdgesOf(renderer->mesh);
    }
}

GardenWireframe::GardenWireframe(const SceneObject& whole) {
    for (MeshRenderer* renderer : ShownMeshes(whole)) candidates.emplace_back(renderer);
    SetProgress(1);
}

GardenWireframe::~GardenWireframe() {
    for (const auto& renderer : originals)
        if (renderer) renderer->SetEnabled(true);
    for (const auto& overlay : overlays) {
        if (!overlay) continue;
        overlay->SetActive(false);
        overlay->Destroy();
    }
}

void GardenWireframe::SetProgress(float progress) {
    // Rounds up, so that the smallest progress already converts something: 0.01 of 10 candidates
    // gives 1. `converted` only grows, and a lower progress undoes nothing.
    auto target = size_t(std::ceil(std::clamp(progress, 0.f, 1.f) * float(candidates.size())));
    for (; converted < target; ++converted)
        if (MeshRenderer* renderer = candidates[converted].Get()) Convert(*renderer);
}

// Takes the coarsest mesh: the edges of a fine one would lie too close to see anything else.
std::shared_ptr<const Mesh> GardenWireframe::EdgesOf(std::shared_ptr<const Mesh> mesh) {
    while (mesh->coarser) mesh = mesh->coarser;
    // Renderers that share a mesh share its edges, which are built just once.
    std::shared_ptr<Mesh>& edges = generated[mesh];
    if (!edges) {
        edges = MakeWireframe(*mesh);
        for (Vertex& vertex : edges->vertices) vertex.color = Vertex().color;
    }
    return edges;
}

void GardenWireframe::Convert(MeshRenderer& renderer) {
    SceneObject& overlay = renderer.object().AddChild("Crash wireframe");
    overlay.SetLayer(renderer.object().Layer());
    for (const char* material : {"crash black", "crash wireframe"}) {
        overlay.Add<MeshRenderer>([&](MeshRenderer& added) {
            added.mesh = EdgesOf(renderer.mesh);
            added.materials = {Material::Find(material)};
        });
    }
    renderer.SetEnabled(false);
    originals.emplace_back(renderer);
    overlays.emplace_back(overlay);
}

// -- The lights of a wall

PanelLights::PanelLights(const SceneObject& root) {
    for (MeshRenderer* renderer : root.GetAllInChildren<MeshRenderer>(Inactive::Include))
        if (renderer->mesh && !renderer->materials.empty()) Split(*renderer);
    engine::random().Shuffle(order);
    SetProgress(0);
}

PanelLights::~PanelLights() {
    for (Surface& surface : surfaces) {
        if (!surface.renderer) continue;
        surface.renderer->mesh = surface.original;
        surface.renderer->materials = surface.materials;
        surface.renderer->slotOverrides = surface.slotOverrides;
    }
}

// The renderer gets a copy of its mesh in which each piece is a part.
void PanelLights::Split(MeshRenderer& renderer) {
    // The slot overrides are taken away because the slots are numbered anew below. `before` points
    // into `surfaces`, so nothing may be added there while it is in use.
    const Surface& before = surfaces.emplace_back(
        Surface{renderer, renderer.mesh, renderer.materials, std::exchange(renderer.slotOverrides, {})});
    const Mesh& mesh = *before.original;
    std::vector<uint32_t> roots = FindPieces(mesh);
    auto split = std::make_shared<Mesh>();
    split->vertices = mesh.vertices;
    split->stirs = mesh.stirs;
    renderer.materials.clear();
    for (size_t part = 0; part < mesh.PartCount(); ++part) {
        std::map<uint32_t, std::vector<uint32_t>> pieces;
        // The corners of a triangle have one root, so a triangle is never torn apart.
        for (auto [i, end] = mesh.Part(part); i < end; ++i) pieces[roots[mesh.indices[i]]].push_back(mesh.indices[i]);

        // Parts beyond the last material use the last: with 2 materials part 3 takes number 1. The
        // constructor passes over renderers without materials, so size() - 1 doesn't wrap round.
        const std::shared_ptr<Material>& material = before.materials[std::min(part, before.materials.size() - 1)];
        Vector4 own(1);
        auto slot = before.slotOverrides.find(part);
        // Later entries win: the material, then the renderer, then the slot. The colour is white
        // if none of them has one.
        for (const Properties* told :
             std::initializer_list<const Properties*>{&material->properties, &renderer.overrides,
                                                      slot == before.slotOverrides.end() ? nullptr : &slot->second})
            if (told && told->Has(COLOR)) own = told->Vector(COLOR);
        for (const auto& [root, indices] : pieces) {
            // The slot number is the count of materials so far, so this must come before the
            // material is added.
            order.push_back({renderer, renderer.materials.size(), {own.r, own.g, own.b, own.a}});
            renderer.materials.push_back(material);
            split->indices.insert(split->indices.end(), indices.begin(), indices.end());
            split->EndPart();
        }
    }
    split->MarkChanged();
    renderer.mesh = split;
}

void PanelLights::SetProgress(float progress) {
    for (size_t i = 0; i < order.size(); ++i) {
        Piece& piece = order[i];
        // The pieces light up one after the other: of 4, at a progress of 0.625, two are done, the
        // third is at 0.5 and the fourth is dark.
        float age = std::clamp(float(order.size()) * progress - float(i), 0.f, 1.f);
        if (std::exchange(piece.age, age) == age || !piece.renderer) continue;
        Color flash{0.08f, 0.4f, 1, piece.own.a};
        // Dark to blue in the first half, blue to the piece's own colour in the second; both give
        // the pure blue at 0.5.
        Color color = age < 0.5f ? flash.Times(glm::smoothstep(0.f, 0.5f, age))
                                 : Mix(flash, piece.own, glm::smoothstep(0.5f, 1.f, age));
        piece.renderer->slotOverrides[piece.slot].Set(COLOR, color);
    }
}

}   // namespace game::FirstCrashVisuals
