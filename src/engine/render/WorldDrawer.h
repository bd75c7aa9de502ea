#pragma once

#include "engine/render/Gpu.h"

namespace engine {

class Camera;

// Draws what a camera sees.
class WorldDrawer {
public:
    // Into the picture that is being drawn, on top of what is there.
    static void Draw(Camera& camera);
};

}   // namespace engine
