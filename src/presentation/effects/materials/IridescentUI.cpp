/*
 * Gives an image its own copy of a sheen material and, after each frame, writes the colour phase,
 * flare, hue and shape into that copy. The phase adds up idle time, the height on the canvas and
 * the spin gathered from flares. Until the copy exists, a flare request is dropped, while a hue or
 * the maxed state is kept for later.
 */
#include "presentation/effects/materials/IridescentUI.h"

#include "core/HSBColor.h"
#include "engine/canvas/Canvas.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

static const PropertyId PHASE("_Phase"), HUE_CENTER("_HueCenter"), HUE_RANGE("_HueRange"), ASPECT("_Aspect"),
    CORNER("_Corner"), USE_MODULE_HUE("_UseModuleHue"), FLARE("_Flare");

void IridescentUI::OnCreate() {
    graphic = Get<Image>();
    if (!graphic || !baseSource || !baseSource->properties.Has(PHASE)) return SetEnabled(false);
    ApplySource();
}

void IridescentUI::ApplySource() {
    const auto& source = maxed && maxedMaterial ? maxedMaterial : baseSource;
    // Copies anew only when the source has changed.
    if (!graphic || std::exchange(activeSource, source) == source) return;
    instance = source->Copy();
    instance->name += " (Instance)";
    // A source that doesn't mention the switch takes the module's hue.
    takeModuleHue = !source->properties.Has(USE_MODULE_HUE) || source->properties.Number(USE_MODULE_HUE) > 0.5f;
    graphic->SetMaterial(instance);
}

void IridescentUI::SetMaxed(bool value) {
    maxed = value;
    if (instance) ApplySource();
}

void IridescentUI::Flare() {
    if (instance) flareTime = flareDuration;
}

void IridescentUI::SetHue(const Color& moduleColor) { hueCenter = HSBColor::From(moduleColor).H; }

float IridescentUI::AdvanceFlare() {
    if (flareTime <= 0 || flareDuration <= 0) return 0;
    flareTime -= FrameTime::Real();
    float flare = InQuart(std::clamp(flareTime / flareDuration, 0.f, 1.f));
    // The spin is summed up and kept, so the colours don't jump back when a flare ends. Halfway
    // through a flare its strength is 0.5^4, about 0.06.
    flareOffset += FrameTime::Real() * flareSpin * flare;
    return flare;
}

float IridescentUI::Phase() const {
    // The remainder is taken in double precision, so the phase stays smooth however long the clock
    // runs.
    auto phase = float(std::fmod(clocks().RealTime() * idleSpeed, 1));
    const CanvasRect* root = &graphic->rect();
    while (root->Parent()) root = root->Parent();
    if (root->Height() <= 0.001f) return phase;
    // The position is measured in the space of the outermost canvas. On one 1000 high, a card 500
    // higher is 1.1 * 0.5 = 0.55 cycles ahead.
    float y = (glm::inverse(root->object().WorldMatrix()) * Vector4(object().WorldPosition(), 1)).y;
    return phase + scrollCycles * y / root->Height();
}

void IridescentUI::OnAfterFrame() {
    if (!instance || !graphic) return;
    Properties& values = instance->properties;
    values.Set(FLARE, AdvanceFlare() * flareStrength);
    values.Set(PHASE, Phase() + flareOffset);
    if (takeModuleHue && hueCenter) {
        values.Set(HUE_CENTER, *hueCenter);
        values.Set(HUE_RANGE, hueRange);
    }
    Vector2 size = graphic->rect().Size();
    // A flat image keeps its last shape values, which avoids a division by zero.
    if (size.y <= 0.001f) return;
    values.Set(ASPECT, size.x / size.y);
    values.Set(CORNER, graphic->Style().radius / size.y);
}

}   // namespace game
