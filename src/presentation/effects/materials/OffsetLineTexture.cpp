/*
 * Scrolls a texture by giving it a new offset each frame. TakeMaterial settles the renderer and
 * the base material, and puts either that material or a copy of it in the first slot. OnFrame then
 * works out the offset from the clock, and TrySetMainTextureOffset hands it to the line's look or
 * to the material.
 */
#include "presentation/effects/materials/OffsetLineTexture.h"

#include "engine/render/RendererMaterials.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

void SetTextureOffset(Material& material, Vector2 offset) {
    static const PropertyId PLACEMENT("_MainTex_ST");
    // One vector holds both values: the repeats in x and y, the offset in z and w. The repeats
    // must survive the write, so repeats (2, 1) with offset (0.25, 0) give (2, 1, 0.25, 0).
    Vector2 repeats = material.properties.Has(PLACEMENT) ? Vector2(material.properties.Vector(PLACEMENT)) : Vector2(1);
    material.properties.Set(PLACEMENT, Vector4(repeats, offset));
}

void SetTextureOffset(LineRenderer& line, float offset) {
    LineLook look = line.Look();
    look.offset = offset;
    line.SetLook(look);
}

void OffsetLineTexture::SetBaseMat(std::shared_ptr<Material> mat) {
    // After a null material, TakeMaterial falls back to the first material that the renderer has
    // now.
    myBaseMat = std::move(mat);
    TakeMaterial();
}

void OffsetLineTexture::TakeMaterial() {
    if (!rend) rend = Get<Renderer>();
    if (!myBaseMat) myBaseMat = FirstMaterialOf(rend.Get());
    if (!myBaseMat || !rend || MaterialsOf(*rend).empty()) return;
    // Each base material is copied once, so going back to an earlier one finds its copy again.
    if (!useSharedMaterial && !myMatCache.contains(myBaseMat)) myMatCache[myBaseMat] = myBaseMat->Copy();
    MaterialsOf(*rend)[0] = useSharedMaterial ? myBaseMat : myMatCache[myBaseMat];
}

void OffsetLineTexture::RandomizeOffsetAndSpeed(float minOff, float maxOff, float minSpeed, float maxSpeed) {
    startOffset = float(engine::random().Range(minOff, maxOff));
    scrollSpeed = float(engine::random().Range(minSpeed, maxSpeed));
}

bool OffsetLineTexture::TrySetMainTextureOffset(Vector2 setValue) {
    if (auto* line = dynamic_cast<LineRenderer*>(rend.Get())) return SetTextureOffset(*line, setValue.x), true;
    std::shared_ptr<Material> material = FirstMaterialOf(rend.Get());
    // Somebody may have given the renderer a material that other things share.
    if (auto copy = myMatCache.find(myBaseMat); material && !useSharedMaterial && copy != myMatCache.end())
        material = copy->second;
    if (material) SetTextureOffset(*material, setValue);
    return material != nullptr;
}

void OffsetLineTexture::OnFrame() {
    // Textures repeat, so only the fraction counts. It stays exact after days of play.
    TrySetMainTextureOffset({glm::fract(startOffset + clocks().Time() * scrollSpeed), 0});
}

}   // namespace game
