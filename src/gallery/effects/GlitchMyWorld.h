#pragma once

#include "engine/render/Renderer.h"

namespace game {

// Lets parts of a figure, or lenses, glitch at random, and picks other parts every four seconds. While this component
// is disabled, all parts are whole.
class GlitchMyWorld final : public engine::Component {
public:
    std::shared_ptr<engine::Material> shaderGlitch = engine::Material::Find("glitch");

    void SetRandomToGlitch();
    void ResetAllNormal();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct RendObj {
        engine::Ref<engine::Renderer> renderer;
        std::vector<std::shared_ptr<engine::Material>> originalMaterials;
    };
    engine::Routine GlitchAndReset();

    std::vector<RendObj> rends;
};

}   // namespace game
