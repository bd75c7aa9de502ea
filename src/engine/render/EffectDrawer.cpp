#include "engine/render/EffectDrawer.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshDrawer.h"
#include "engine/render/Screen.h"

namespace engine {

static Vector4 Solid(const Color& color, float w) { return {color.r, color.g, color.b, w}; }

const Texture& EffectDrawer::Spread(const RenderTarget& picture, std::vector<std::unique_ptr<RenderTarget>>& sizes,
                                    float halvings, float threshold) {
    size_t count = std::clamp<size_t>(size_t(std::ceil(halvings)), 1, 7);
    if (sizes.empty() || sizes[0]->Width() != std::max(picture.Width() / 2, 1) ||
        sizes[0]->Height() != std::max(picture.Height() / 2, 1))
        sizes.clear();
    while (sizes.size() < count) {
        const RenderTarget& last = sizes.empty() ? picture : *sizes.back();
        sizes.push_back(std::make_unique<RenderTarget>(last.Width() / 2, last.Height() / 2, PixelFormat::Light, false));
    }

    Material step;
    step.shader = "spread";
    auto draw = [&](const RenderTarget& from, const RenderTarget& into, float threshold, float share) {
        step.SetKeyword("BRIGHT", threshold >= 0);
        step.properties.Set("picture", &from.Picture());
        step.properties.Set("amounts",
                            Vector4(1.f / float(from.Width()), 1.f / float(from.Height()), threshold, share));
        into.Begin();
        MeshDrawer::DrawScreen(step);
    };
    // Down to the smallest, then up again, each size mixed into the next larger one.
    glDisable(GL_BLEND);
    for (size_t i = 0; i < count; ++i) draw(i == 0 ? picture : *sizes[i - 1], *sizes[i], i == 0 ? threshold : -1, 1);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    for (size_t i = count - 1; i > 0; --i) {
        // The widest light comes in softly as the number of halvings grows.
        float share = i == count - 1 ? 0.65f * (halvings - float(count - 1)) : 0.65f;
        draw(*sizes[i], *sizes[i - 1], -1, share);
    }
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    return sizes[0]->Picture();
}

void EffectDrawer::Draw(const RenderTarget& picture, const RenderTarget& into, const ScreenEffects& effects) {
    Material all;
    all.shader = "screen";
    Properties& values = all.properties;
    values.Set("picture", &picture.Picture());
    if (effects.bloom.strength > 0) {
        all.SetKeyword("BLOOM", true);
        values.Set("shining", &Spread(picture, shining, 2 + 5 * effects.bloom.radius, effects.bloom.threshold));
        values.Set("bloom", Solid(effects.bloom.tint, effects.bloom.strength));
    }
    float blur = effects.blur.size * screen().density;
    if (blur > 0) {
        all.SetKeyword("BLUR", true);
        values.Set("soft", &Spread(picture, blurred, std::max(std::log2(blur + 1), 1.f), -1));
        values.Set("blurAndInversion", Vector4(blur, effects.inversion, 0, 0));
    }
    if (effects.fisheye.strength != Vector2(0) || effects.vortex.angle != 0) all.SetKeyword("LENS", true);
    if (effects.glitch.strength > 0) {
        const auto& glitch = effects.glitch;
        all.SetKeyword("GLITCH", true);
        values.Set("glitch", Vector4(glitch.strength, glitch.noise, glitch.waves,
                                     float(glitch.blocks + 2 * glitch.shake + 4 * glitch.scanlines)));
        values.Set("glitchLook", Vector4(glitch.resolution, 0, 0));
        values.Set("glitchTint", glitch.tint);
    }
    values.Set("vignette", Solid(effects.vignette.color, effects.vignette.strength));
    values.Set("lens", Vector4(effects.vignette.softness, effects.vignette.aberration * screen().density,
                               effects.fisheye.strength));
    values.Set("vortex", Vector4(glm::radians(effects.vortex.angle), effects.vortex.center.x,
                                 1 - effects.vortex.center.y, effects.vortex.radius));
    values.Set("fade", effects.fade);
    values.Set("blurAndInversion", Vector4(blur, effects.inversion, 0, 0));

    into.Begin();
    glDisable(GL_BLEND);
    MeshDrawer::DrawScreen(all);
    glEnable(GL_BLEND);
}

}   // namespace engine
