/*
 * Builds the wireframe once, at start, as a child with a mesh of its own made from this object's
 * mesh.
 */
#include "gallery/effects/WireframeShader.h"

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

using namespace engine;

namespace game {

void WireframeShader::OnStart() {
    if (!wireframeMaterial) LogError("The Wireframe Material field is empty. You must assign the wireframe material!");
    const MeshRenderer* solid = Get<MeshRenderer>();
    if (!solid || !solid->mesh) return LogError("{} does not have a mesh!", object().name);
    wireframeObject = object().AddChild("Wireframe");
    // The child shares the layer, so whatever chooses objects by layer takes both or neither.
    wireframeObject->SetLayer(object().Layer());
    wireframeObject->Add<MeshRenderer>([&](MeshRenderer& edges) {
        edges.mesh = MakeWireframe(*solid->mesh);
        edges.materials = {wireframeMaterial};
    });
}

}   // namespace game
