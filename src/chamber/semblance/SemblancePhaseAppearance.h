#pragma once

// Classes call the semblance Ruzizuded.

#include "chamber/semblance/SemblancePhaseSettings.h"
#include "presentation/effects/materials/PropertyTint.h"

namespace game {

class LightData;

// Dresses the chamber for a phase of the semblance: frame, panels, beam and light. Without a phase, the chamber looks
// as it was found.
class RuzizudedPhaseAppearance {
public:
    RuzizudedPhaseAppearance(const engine::SceneObject* frame, const engine::SceneObject* panels,
                             engine::Renderer* beam, LightData* lighting, engine::SpriteRenderer* topOpening,
                             engine::SpriteRenderer* bottomOpening);

    void Apply(const RuzizudedPhaseSettings::Phase* phase);
    void SetBeamVisibility(float value);
    // How far the hardware's clip has opened the two ends of the beam; the phase's width comes on top of that.
    void SetOpeningAnimationScale(std::optional<engine::Vector2> top, std::optional<engine::Vector2> bottom);
    void Dispose();

    // --- Called by nobody today

    std::pair<std::optional<engine::Vector2>, std::optional<engine::Vector2>> OpeningAnimationScale() const {
        return {topOpening.animationScale, bottomOpening.animationScale};
    }

private:
    struct Opening {
        explicit Opening(engine::SpriteRenderer* renderer);
        void Show(const std::optional<RuzizudedPhaseSettings::Phase>& phase) const;

        engine::Ref<engine::SpriteRenderer> renderer;
        engine::Vector2 originalScale{1};
        engine::Color originalColor;
        std::optional<engine::Vector2> animationScale;
    };

    PropertyTint frame, panels, beam;
    Opening topOpening, bottomOpening;
    engine::Ref<LightData> lighting;
    engine::Color sky, equator, ground;

    std::optional<RuzizudedPhaseSettings::Phase> applied;
    float beamVisibility = 1;
};

}   // namespace game
