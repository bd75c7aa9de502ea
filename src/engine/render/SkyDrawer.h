#pragma once

#include "engine/render/Gpu.h"

namespace engine {

class Material;

// The sky behind all that a camera sees. The sky's light is soft, so it is painted small and then enlarged; only the
// stars are drawn as finely as everything else.
class SkyDrawer {
public:
    // To be called before the camera's picture is drawn: paints into a picture of its own.
    void Paint(const Material& sky);
    // Draws what was painted into the present picture.
    void Draw(const Material& sky) const;

private:
    std::unique_ptr<RenderTarget> soft;
};

}   // namespace engine
