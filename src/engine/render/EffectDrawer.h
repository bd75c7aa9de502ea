#pragma once

#include "engine/render/Gpu.h"

namespace engine {

class Camera;

// Applies a camera's effects to a finished picture.
class EffectDrawer {
public:
    // Draws `picture` with the camera's effects over the whole of `into`.
    void Draw(const RenderTarget& picture, const RenderTarget& into, const Camera& camera);
    // To be called before Draw if the camera has a depth of field.
    void TakeDepth(const RenderTarget& painted);

private:
    // The picture, or only what is brighter than the threshold, spread over so many halvings of its size.
    const Texture& Spread(const RenderTarget& picture, std::vector<std::unique_ptr<RenderTarget>>& sizes,
                          float halvings, float threshold);

    std::vector<std::unique_ptr<RenderTarget>> shining, blurred;   // each half the size of the one before
    std::unique_ptr<RenderTarget> depth;
};

}   // namespace engine
