#pragma once

#include "engine/render/EffectDrawer.h"
#include "engine/render/WorldDrawer.h"
#include "engine/render/WorldScale.h"

namespace engine {

class Camera;

// Draws what all cameras see, one over the other, and above it the screen's layers.
class FrameDrawer {
public:
    void Draw(const RenderTarget& frame);
    // Draws shapes without a camera, with `scale` pixels to a unit; (0, 0) is the lower left corner.
    static void DrawFlat(const ShapeList& shapes, const Matrix& place, float scale, const RenderTarget& frame);

private:
    // The targets for pictures of one size. They are kept for as long as such pictures are made.
    struct Easel {
        // The cameras draw into `picture`. Several cameras, or one that sees solid things, draw into `sampled` first,
        // which has several samples a pixel.
        std::unique_ptr<RenderTarget> picture, sampled;
        std::unique_ptr<RenderTarget> part;   // the finished picture of a camera that draws only a part of its target
        EffectDrawer effects;
        std::map<uint32_t, RenderTarget> targets;   // targets of cameras with a texture, by the texture's id
        bool isUsed = false;
    };
    Easel& EaselFor(int width, int height);
    void DrawTarget(std::span<Camera* const> cameras);
    void DrawPart(Camera& camera, const RenderTarget& target);
    void DrawCameras(std::span<Camera* const> cameras, const RenderTarget& frame);

    std::map<std::pair<int, int>, Easel> easels;
    WorldDrawer world;
    WorldScale worldScale;
};

}   // namespace engine
