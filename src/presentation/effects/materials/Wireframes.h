#pragma once

#include "engine/render/Renderer.h"

namespace game {

// Turns meshes into their edges. The wireframer of a scene chooses the materials for that.
class Wireframer final : public engine::Component {
public:
    std::shared_ptr<engine::Material> wireframeMat = engine::Material::Find("wireframe");
    std::shared_ptr<engine::Material> wireframeMatFallback = engine::Material::Find("flat");

    static Wireframer* Instance();
    static void Wireframeize(engine::MeshRenderer& renderer);

    // --- For tests and tools

    void WireframeizeChildren() const;   // also the hidden children

private:
    void Convert(engine::MeshRenderer& renderer) const;
};

}   // namespace game
