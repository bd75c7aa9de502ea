#pragma once

#include "engine/render/Renderer.h"

// What the first crash does to meshes. When one of these effects is destroyed, its meshes look as before.
namespace game::FirstCrashVisuals {

// Turns things into white edges on black, one after the other.
class GardenWireframe {
public:
    // Turns what the camera sees of a garden, from left to right. The sky stays as it is.
    GardenWireframe(const engine::SceneObject& garden, const engine::Camera& camera);
    explicit GardenWireframe(const engine::SceneObject& whole);   // turns all of it at once
    ~GardenWireframe();
    GardenWireframe(const GardenWireframe&) = delete;

    void SetProgress(float progress);   // the progress never goes back

private:
    std::shared_ptr<const engine::Mesh> EdgesOf(std::shared_ptr<const engine::Mesh> mesh);
    void Convert(engine::MeshRenderer& renderer);

    std::vector<engine::Ref<engine::MeshRenderer>> candidates, originals;
    size_t converted = 0;
    std::vector<engine::Ref<engine::SceneObject>> overlays;
    std::map<std::shared_ptr<const engine::Mesh>, std::shared_ptr<engine::Mesh>> generated;
};

// Lights a wall piece by piece, in any order: each flashes blue, and settles into its own colour. A piece is what hangs
// together in a mesh.
class PanelLights {
public:
    explicit PanelLights(const engine::SceneObject& root);   // all are dark at first
    ~PanelLights();
    PanelLights(const PanelLights&) = delete;

    size_t Count() const { return order.size(); }
    void SetProgress(float progress);

private:
    struct Surface {
        engine::Ref<engine::MeshRenderer> renderer;
        std::shared_ptr<const engine::Mesh> original;
        std::vector<std::shared_ptr<engine::Material>> materials;
        std::map<size_t, engine::Properties> slotOverrides;
    };
    struct Piece {
        engine::Ref<engine::MeshRenderer> renderer;
        size_t slot;
        engine::Color own;
        float age = -1;
    };
    void Split(engine::MeshRenderer& renderer);

    std::vector<Surface> surfaces;
    std::vector<Piece> order;
};

}   // namespace game::FirstCrashVisuals
