#pragma once

#include "engine/render/Renderer.h"

namespace engine {
class Image;
}

namespace game {

class RotationAxis;

// A picture inside a marble of swirling glass, which is grey while its button is disabled. A mesh, a sprite or an image
// on a canvas draws it, each with a copy of the material.
class RealityMarble_SpriteLoader final : public engine::Component {
public:
    const engine::Sprite* targetSprite = nullptr;
    // The renderer beside this component, unless another is given; without a renderer, an image is used.
    engine::Ref<engine::Renderer> rend;
    engine::Ref<engine::SpriteRenderer> lockIcon;
    float lerpRate = 0.9f;    // how fast the marble turns grey, and back
    float disabledness = 0;   // how grey the marble is, from 0 to 1

    // Adds a new child: a flat marble of this diameter and colour.
    static RealityMarble_SpriteLoader& AddTo(engine::SceneObject& parent, const engine::Sprite* picture, float size,
                                             const engine::Color& glass);

    void Init();
    void ChangeSprite(const engine::Sprite* sprite);
    void ForceSyncSprite();   // sets the picture now, instead of in the next frame

    void SetButtonEnabled(bool bEnable, bool bInstant);
    void SetDisableness(float value) { disabledness = value; }
    void SyncDisabledness(bool bForce);

    // These functions write to the material, and do nothing before Init.
    void ForceDisablenessValue(float value) const;
    void SetFocalPoint(float focalPoint) const;     // how much the glass magnifies
    void SetObjectDistance(float distance) const;   // how deep in the glass the picture lies
    void SetDisabledColorMultiplier(float multiplier) const;
    const engine::Material* MaterialCopy() const { return matCopy.get(); }

    void OnStart() override { Init(); }
    void OnFrame() override;

    // --- For tests and tools

    void ChangeTexture(std::shared_ptr<const engine::Texture> texture);

private:
    void SyncSprite();
    void Write(engine::PropertyId id, float value) const;

    std::shared_ptr<engine::Material> matCopy;
    std::shared_ptr<const engine::Texture> manualTex;
    const engine::Sprite* cachedSprite = nullptr;
    bool initialized = false, bUpdatedRect = false;
    float disabledGoal = 0, lastDisabledAssigned = 0;
};

// Holds the parts by which a trophy shows that it is cracked.
class Show_Cracks final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> crackedLayer;
    engine::Ref<RotationAxis> outerRotation;
};

}   // namespace game
