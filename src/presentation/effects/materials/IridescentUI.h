#pragma once

#include "engine/canvas/Image.h"
#include "engine/render/Material.h"

namespace game {

// Turns the image beside it into a sheen of slowly shifting colours, as on a collector's card. The sheen lies over the
// card, with the image's corners; cards higher or lower on the screen shimmer out of step.
class IridescentUI final : public engine::Component {
public:
    // This material needs a "_Phase".
    std::shared_ptr<const engine::Material> baseSource = engine::Material::Find("iridescent");
    std::shared_ptr<const engine::Material> maxedMaterial = engine::Material::Find("iridescent gold");
    float scrollCycles = 1.1f;   // how many colour cycles fit the height of the canvas
    float idleSpeed = 0.035f;    // in cycles a second
    float hueRange = 0.09f;
    float flareStrength = 0.8f, flareSpin = 3.5f, flareDuration = 1.1f;

    void SetMaxed(bool value);
    void Flare();                                    // lets the sheen flash and whirl for a moment
    void SetHue(const engine::Color& moduleColor);   // the shifting colours stay near this colour
    const engine::Material* Instance() const { return instance.get(); }

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    void ApplySource();
    float AdvanceFlare();
    float Phase() const;

    engine::Ref<engine::Image> graphic;
    std::shared_ptr<const engine::Material> activeSource;
    std::shared_ptr<engine::Material> instance;
    std::optional<float> hueCenter;
    bool takeModuleHue = true, maxed = false;
    float flareTime = 0, flareOffset = 0;
};

}   // namespace game
