#pragma once

#include "engine/scene/Template.h"

namespace engine {
class Image;
class Material;
}   // namespace engine

namespace game {

class IconRenderer;

// A live figure on a panel, in a light of its own and fitted to the picture. The preview has a stage only while it is
// enabled.
class UIModelPreview final : public engine::Component {
public:
    engine::Ref<engine::Image> display;
    engine::Template rendererPrefab;   // makes an IconRenderer; if empty, the usual one is made
    bool disableModelShadows = true;
    float degreesPerSecond = 20;   // how fast the figure turns

    // Offset and scale count from the place and size at which the model fills the picture. A material replaces all
    // materials of the model. An open preview changes at once.
    void ConfigureModel(engine::Template model, std::shared_ptr<engine::Material> material = nullptr,
                        const engine::Vector3& offset = {0, 0, 0}, float scale = 1);

    void OnEnable() override;
    void OnAfterFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    IconRenderer* RendererInstance() const { return rendererInstance.Get(); }

private:
    glm::ivec2 WantedSize() const;
    void Frame();

    engine::Ref<IconRenderer> rendererInstance;
    engine::Template selectedModel;
    std::shared_ptr<engine::Material> selectedMaterial;
    engine::Vector3 selectedOffset{0, 0, 0};
    float selectedScale = 1;
};

// Adds an image of this size, in units of the canvas, that shows the model. Layouts take that size as the preferred
// one.
UIModelPreview& AddModelPreview(engine::SceneObject& parent, engine::Vector2 size, engine::Template model = {});

}   // namespace game
