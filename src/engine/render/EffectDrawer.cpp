#include "engine/render/EffectDrawer.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshDrawer.h"
#include "engine/render/Screen.h"

namespace engine {

static Vector4 Solid(const Color& color, float w) { return {color.r, color.g, color.b, w}; }

const Texture& EffectDrawer::Spread(const RenderTarget& picture, std::vector<std::unique_ptr<RenderTarget>>& sizes,
                                    float halvings, float threshold) {
    // Shining light is spread so far that it needs no picture of half the size: the first step goes down to a quarter.
    int first = threshold >= 0 ? 2 : 1;
    auto count = size_t(std::clamp(int(std::ceil(halvings)), first, 7) - first + 1);
    int width = std::max(picture.Width() >> first, 1), height = std::max(picture.Height() >> first, 1);
    if (!sizes.empty() && (sizes[0]->Width() != width || sizes[0]->Height() != height)) sizes.clear();
    for (size_t i = sizes.size(); i < count; ++i)
        sizes.push_back(std::make_unique<RenderTarget>(width >> i, height >> i, PixelFormat::Light, false));

    Material step;
    step.shader = "spread";
    constexpr float TO_QUARTER = 1, TO_HALF = 0.75f, TO_DOUBLE = 0.5f;   // pixels to look at around each one
    auto draw = [&](const RenderTarget& from, const RenderTarget& into, float reach, float share) {
        step.properties.Set("picture", &from.Picture());
        step.properties.Set("amounts",
                            Vector4(reach / float(from.Width()), reach / float(from.Height()), threshold, share));
        into.Begin();
        MeshDrawer::DrawScreen(step);
    };
    // The picture is made smaller step by step, then larger again, with each size mixed into the next larger one.
    glDisable(GL_BLEND);
    step.SetKeyword("BRIGHT", threshold >= 0);
    draw(picture, *sizes[0], first == 2 ? TO_QUARTER : TO_HALF, 1);
    step.SetKeyword("BRIGHT", false);
    for (size_t i = 1; i < count; ++i) draw(*sizes[i - 1], *sizes[i], TO_HALF, 1);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    for (size_t i = count - 1; i > 0; --i) {
        // The widest light comes in softly as the number of halvings grows.
        float share = i == count - 1 ? 0.65f * (halvings - std::ceil(halvings) + 1) : 0.65f;
        // The quarter size also stands for the half size, which is missing.
        if (i == 1 && first == 2) share *= 0.65f;
        draw(*sizes[i], *sizes[i - 1], TO_DOUBLE, share);
    }
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    return sizes[0]->Picture();
}

void EffectDrawer::TakeDepth(const RenderTarget& painted) {
    if (!depth) depth = std::make_unique<RenderTarget>(painted.Width(), painted.Height(), PixelFormat::Depth, false);
    painted.CopyTo(*depth);
}

void EffectDrawer::Draw(const RenderTarget& picture, const RenderTarget& into, const Camera& camera) {
    const ScreenEffects& effects = camera.effects;
    bool isStretched = picture.Width() != into.Width();
    float density = screen().density * float(picture.Width()) / float(into.Width());
    Material all;
    all.shader = "screen";
    Properties& values = all.properties;
    values.Set("picture", &picture.Picture());
    if (effects.bloom.strength > 0 && screen().hasBloom) {
        all.SetKeyword("BLOOM", true);
        values.Set("shining", &Spread(picture, shining, 2 + 5 * effects.bloom.radius, effects.bloom.threshold));
        values.Set("bloom", Solid(effects.bloom.tint, effects.bloom.strength));
    }
    float blur = effects.blur.size * density;
    if (blur > 0) {
        all.SetKeyword("BLUR", true);
        values.Set("soft", &Spread(picture, blurred, std::max(std::log2(blur + 1), 1.f), -1));
        values.Set("blurAndInversion", Vector4(blur, effects.inversion, 0, 0));
    } else if (const auto& field = effects.depthOfField; field.size > 0 && depth && camera.hasPerspective) {
        all.SetKeyword("FOCUS", true);
        values.Set("depth", &depth->Picture());
        values.Set("focus", Vector4(field.focalLength / camera.near, field.sharpRange, field.size * density, 0));
    }
    all.SetKeyword("UNMIXED", camera.target != nullptr);
    bool isBent = effects.fisheye.strength != Vector2(0) || effects.vortex.angle != 0;
    bool isParted = effects.vignette.aberration != 0 || effects.glitch.strength > 0;
    all.SetKeyword("LENS", isBent);
    all.SetKeyword("ABERRATION", isParted);
    all.SetKeyword("STRAIGHT", !isBent && !isParted && !isStretched);
    all.SetKeyword("INVERSION", effects.inversion != 0);
    all.SetKeyword("FADE", effects.fade.a > 0);
    if (effects.glitch.strength > 0) {
        const auto& glitch = effects.glitch;
        all.SetKeyword("GLITCH", true);
        values.Set("glitch", Vector4(glitch.strength, glitch.noise, glitch.waves,
                                     float(glitch.blocks + 2 * glitch.shake + 4 * glitch.scanlines)));
        values.Set("glitchLook", Vector4(glitch.resolution, 0, 0));
        values.Set("glitchTint", glitch.tint);
    }
    values.Set("vignette", Solid(effects.vignette.color, effects.vignette.strength));
    values.Set("lens",
               Vector4(effects.vignette.softness, effects.vignette.aberration * density, effects.fisheye.strength));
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
