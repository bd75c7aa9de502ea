/*
 * Paints the sky into a target of 320 by 180, then stretches that over the present picture and
 * adds stars. Paint comes first, since it makes the target that Draw reads.
 */
#include "engine/render/SkyDrawer.h"

#include "engine/render/MeshDrawer.h"

namespace engine {

void SkyDrawer::Paint(const Material& sky) {
    if (!soft) soft = std::make_unique<RenderTarget>(320, 180, PixelFormat::Light, false);
    soft->Begin();
    glDisable(GL_BLEND);
    MeshDrawer::DrawScreen(sky);
    glEnable(GL_BLEND);
}

void SkyDrawer::Draw(const Material& sky) const {
    Material large;
    large.shader = "sky";
    large.properties.Set("soft", &soft->Picture());
    glDisable(GL_BLEND);
    MeshDrawer::DrawScreen(large);
    glEnable(GL_BLEND);

    float stars = sky.properties.Vector("_Stars").x;
    if (stars <= 0) return;
    constexpr int PLACES = 7000;   // where a star may stand; enough for the widest screens
    // Blending is on again here, so the stars are laid over the sky.
    large.SetKeyword("STARS", true);
    large.properties.Set("_Stars", stars);
    MeshDrawer::DrawScreen(large, PLACES);
}

}   // namespace engine
