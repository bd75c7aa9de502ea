#pragma once

#include "engine/render/Material.h"

namespace game {

// Draws the edges of the mesh beside this component over that mesh.
class WireframeShader final : public engine::Component {
public:
    std::shared_ptr<engine::Material> wireframeMaterial = engine::Material::Find("wireframe");
    engine::Ref<engine::SceneObject> wireframeObject;   // a child of this object, which is added in its first frame

    void OnStart() override;
};

}   // namespace game
