/*
 * Shows a picture in a glass marble by writing values to a private copy of a material. Init makes
 * that copy for a renderer or, failing that, for an image, and the other writes go nowhere until
 * it exists. After that, OnFrame sends the picture when it has changed and eases the greyness
 * towards its goal.
 */
#include "presentation/effects/materials/RealityMarble.h"

#include "engine/canvas/Image.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Mesh.h"
#include "engine/render/RendererMaterials.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

static const PropertyId DISABLEDNESS("_Disabledness"), FOCAL_POINT("_FocalPoint"), OBJECT_DISTANCE("_ObjectDistance");

RealityMarble_SpriteLoader& RealityMarble_SpriteLoader::AddTo(SceneObject& parent, const Sprite* picture, float size,
                                                              const Color& glass) {
    static const std::shared_ptr<const Mesh> quad = MakeQuad();
    SceneObject& marble = parent.AddChild("marble");
    marble.SetScale(size);
    marble.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = quad;
        renderer.materials = {Material::Find("flat marble")};
        // The colour is an override of the renderer, so it stays when Init swaps the shared
        // material for a copy.
        renderer.overrides.Set("_Glass", glass);
    });
    return marble.Add<RealityMarble_SpriteLoader>(
        [&](RealityMarble_SpriteLoader& added) { added.targetSprite = picture; });
}

void RealityMarble_SpriteLoader::Init() {
    // The flag is set before the work, so a second call does nothing, even if the first found
    // nothing to draw on.
    if (std::exchange(initialized, true)) return;
    if (!rend) rend = Get<Renderer>();
    if (std::shared_ptr<Material> original = FirstMaterialOf(rend.Get())) {
        matCopy = MaterialsOf(*rend)[0] = original->Copy();
    } else if (Image* image = Get<Image>()) {
        matCopy = Material::Find("flat marble")->Copy();
        image->SetMaterial(matCopy);
    } else {
        return LogError("RealityMarble_SpriteLoader: null rend!");
    }
    matCopy->name += "(RT Copy)";
    // While the greyness is still 0 this writes nothing, because the last assigned value starts at
    // 0 too; the material keeps its own value.
    SyncDisabledness(false);
}

// -- The picture

void RealityMarble_SpriteLoader::ChangeSprite(const Sprite* sprite) {
    targetSprite = sprite;
    // Clearing the flag forces a sync even if the pointer stays the same, which ChangeTexture
    // relies on when no sprite was set before.
    bUpdatedRect = false;
}

void RealityMarble_SpriteLoader::ChangeTexture(std::shared_ptr<const Texture> texture) {
    manualTex = std::move(texture);
    ChangeSprite(nullptr);
}

void RealityMarble_SpriteLoader::ForceSyncSprite() {
    Init();
    SyncSprite();
}

void RealityMarble_SpriteLoader::SyncSprite() {
    // Leaving before the flag is set keeps the picture pending until there is a copy.
    if (!matCopy) return;
    bUpdatedRect = true;
    cachedSprite = targetSprite;
    Properties& values = matCopy->properties;
    if (targetSprite) values.Set("_Picture", targetSprite->texture);
    else values.Set("_Picture", manualTex);
    // A sprite shows only its part of the texture, while a manual texture is shown whole, from (0,
    // 0) to (1, 1).
    values.Set("_SpriteRect", targetSprite ? Vector4(targetSprite->uv.min, targetSprite->uv.max) : Vector4(0, 0, 1, 1));
    values.Set("_SpritePage", targetSprite ? float(targetSprite->page) : 0.f);
    values.Set("_SpriteModeToggle", targetSprite ? 1.f : 0.f);
    // The keyword is on for a sprite or a manual texture, the toggle above for a sprite alone.
    matCopy->SetKeyword("SPRITE_MODE", targetSprite || manualTex);
}

void RealityMarble_SpriteLoader::OnFrame() {
    // The comparison catches a targetSprite that was assigned directly, without ChangeSprite.
    if (!bUpdatedRect || cachedSprite != targetSprite) SyncSprite();
    SyncDisabledness(false);
}

// -- The glass

void RealityMarble_SpriteLoader::SetButtonEnabled(bool bEnable, bool bInstant) {
    disabledGoal = bEnable ? 0 : 1;
    if (bInstant) disabledness = disabledGoal;
}

void RealityMarble_SpriteLoader::SyncDisabledness(bool bForce) {
    // Each call closes a share of the gap that is left: at rate 0.9 and a frame time of 0.1 the
    // share is 0.09, so 0 moves to 0.09 and then to about 0.17 on the way to 1. The clamp keeps a
    // long frame from overshooting.
    float share = std::clamp(lerpRate * FrameTime::Real(), 0.f, 1.f);
    disabledness = std::clamp(std::lerp(disabledness, disabledGoal, share), 0.f, 1.f);
    if (!matCopy || (disabledness == lastDisabledAssigned && !bForce)) return;
    lastDisabledAssigned = disabledness;
    Write(DISABLEDNESS, disabledness);
}

void RealityMarble_SpriteLoader::Write(PropertyId id, float value) const {
    if (matCopy) matCopy->properties.Set(id, value);
}

// This bypasses disabledness, so the value lasts until SyncDisabledness next writes its own.
void RealityMarble_SpriteLoader::ForceDisablenessValue(float value) const { Write(DISABLEDNESS, value); }
void RealityMarble_SpriteLoader::SetFocalPoint(float focalPoint) const { Write(FOCAL_POINT, focalPoint); }
void RealityMarble_SpriteLoader::SetObjectDistance(float distance) const { Write(OBJECT_DISTANCE, distance); }
void RealityMarble_SpriteLoader::SetDisabledColorMultiplier(float by) const { Write("_DisabledStateMult", by); }

}   // namespace game
