/*
 * Scrolls pictures by changing the texture offset of a material, or the texture rectangle of an
 * image, in each frame.
 */
#include "gallery/effects/TextureScrollers.h"
#include "presentation/effects/materials/OffsetLineTexture.h"

#include "engine/canvas/Image.h"
#include "engine/render/RendererMaterials.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

void UVOffsetter::OnStart() {
    mat = FirstMaterialOf(Get<Renderer>());
    // Without a copy, everything else painted with the same material would move too.
    if (!mat || dontCopyMat) return;
    mat = MaterialsOf(*Get<Renderer>())[0] = mat->Copy();
    mat->name += "(Runtime Copy)";
}

void UVOffsetter::OnFrame() {
    if (!mat) return;
    curOffset += offsetSpeed * FrameTime::Scaled();
    // Sine swings between minus and plus `moveRange`, while Linear runs on without end.
    SetTextureOffset(*mat,
                     moveRange * Vector2(uvAnimMethod == UVAnimationMethod::Sine ? glm::sin(curOffset) : curOffset));
}

void Uvphonescreen::OnFrame() {
    auto material = FirstMaterialOf(rend.Get());
    if (material) SetTextureOffset(*material, {0, glm::fract(clocks().Time() * scrollSpeed)});
}

void PatternScroller::OnStart() {
    if (!image) image = Get<Image>();
    if (uvSize.x == 0) uvSize = {5, 5};
}

void PatternScroller::OnFrame() {
    // Keeps the offset from 0 up to 1, which looks the same on a repeating texture: 0.95 + 0.1
    // becomes 0.05.
    offset = glm::fract(offset + scrollSpeed * FrameTime::Scaled());
    if (image) image->SetTexture(pattern.get(), Rect::Of(offset, uvSize));
}

}   // namespace game
