#pragma once

#include "engine/render/DrawQueue.h"
#include "engine/render/Gpu.h"

namespace engine {

class Camera;

// Draws what a camera sees.
class WorldDrawer {
public:
    // What hides the sun from what the camera sees. Comes before the picture, and draws into one of its own.
    void DrawShadows(const Camera& camera);

    // Chooses and orders what the camera sees; needs no window. Answers how many calls to the graphics card it takes.
    size_t Collect(const Camera& camera);

    // Into the picture that is being drawn, on top of what is there.
    void Draw(const Camera& camera);

private:
    DrawQueue queue;
    std::unique_ptr<RenderTarget> shadows;
    Matrix toShadow{1};
    float shadowStrength = 0;
};

}   // namespace engine
