#pragma once

#include "engine/render/Gpu.h"

namespace engine {

class Material;

// The sky behind all that a camera sees. Its slow light is soft, so it is painted small and then made large; only the
// stars are drawn as finely as everything else.
class SkyDrawer {
public:
    // Comes before the camera's picture, and draws into one of its own.
    void Paint(const Material& sky);
    // Into the picture that is being drawn.
    void Draw(const Material& sky) const;

private:
    std::unique_ptr<RenderTarget> soft;
};

}   // namespace engine
