/*
 * Replaces a renderer's mesh by its edges and its whole material list by one material.
 * Wireframeize takes the materials from the loaded wireframer, or from a temporary one with the
 * defaults if none is loaded.
 */
#include "presentation/effects/materials/Wireframes.h"

#include "engine/render/Mesh.h"

using namespace engine;

namespace game {

Wireframer* Wireframer::Instance() { return FindLoaded<Wireframer>(); }

void Wireframer::Wireframeize(MeshRenderer& renderer) {
    if (const Wireframer* own = Instance()) return own->Convert(renderer);
    Wireframer().Convert(renderer);
}

void Wireframer::WireframeizeChildren() const {
    for (MeshRenderer* renderer : object().GetAllInChildren<MeshRenderer>(Inactive::Include)) Convert(*renderer);
}

void Wireframer::Convert(MeshRenderer& renderer) const {
    bool hasTriangles = renderer.mesh && !renderer.mesh->indices.empty();
    // Without triangles the old mesh stays, and the fallback material draws it.
    if (hasTriangles) renderer.mesh = MakeWireframe(*renderer.mesh);
    else LogWarning("Mesh generation failed");
    renderer.materials = {hasTriangles ? wireframeMat : wireframeMatFallback};
}

}   // namespace game
