#pragma once

#include "engine/render/Renderer.h"

namespace game {

void SetTextureOffset(engine::Material& material, engine::Vector2 offset);

void SetTextureOffset(engine::LineRenderer& line, float offset);

// Moves a texture along a line, or sideways over a mesh.
class OffsetLineTexture final : public engine::Component {
public:
    engine::Ref<engine::Renderer> rend;   // the renderer beside this component, unless another is given
    bool useSharedMaterial = true;        // if true, everything with this material moves
    float scrollSpeed = 0.02f, startOffset = 0;

    void RandomizeOffsetAndSpeed(float minOff, float maxOff, float minSpeed, float maxSpeed);
    bool TrySetMainTextureOffset(engine::Vector2 setValue);   // false if there is nothing to move

    void OnStart() override { TakeMaterial(); }
    void OnFrame() override;

    // --- For tests and tools

    void SetBaseMat(std::shared_ptr<engine::Material> mat);

private:
    void TakeMaterial();

    std::shared_ptr<engine::Material> myBaseMat;
    // A copy of each original material.
    std::map<std::shared_ptr<engine::Material>, std::shared_ptr<engine::Material>> myMatCache;
};

}   // namespace game
