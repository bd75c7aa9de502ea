/*
 * Lays a phase's colours and beam width over the chamber and puts back the found look when the
 * phase is null. The constructor records the found light and openings, so it must run before
 * anything else changes them. Apply keeps its own copy of the phase, with which later calls for
 * beam visibility and opening scale are combined.
 */
#include "chamber/semblance/SemblancePhaseAppearance.h"

#include "tree/camera/LightData.h"

using namespace engine;

namespace game {

RuzizudedPhaseAppearance::Opening::Opening(SpriteRenderer* renderer) : renderer(renderer) {
    if (!renderer) return;
    originalScale = renderer->object().Scale();
    originalColor = renderer->GetColor();
}

void RuzizudedPhaseAppearance::Opening::Show(const std::optional<RuzizudedPhaseSettings::Phase>& phase) const {
    if (!renderer) return;
    float width = phase ? std::clamp(phase->beamWidth, 0.f, 1.f) : 1;
    // The clip's scale comes first. Without one, a phase starts from 1 and the bare chamber from
    // its found scale. The width shrinks both axes: a clip at (0.5, 1) with width 0.6 gives (0.3,
    // 0.6).
    Vector2 base = animationScale.value_or(phase ? Vector2(1) : originalScale);
    renderer->object().SetScale({base * width, renderer->object().Scale().z});
    renderer->SetColor(phase ? phase->beamOpeningColor : originalColor);
}

RuzizudedPhaseAppearance::RuzizudedPhaseAppearance(const SceneObject* frame, const SceneObject* panels, Renderer* beam,
                                                   LightData* lighting, SpriteRenderer* topOpening,
                                                   SpriteRenderer* bottomOpening)
    : frame(frame, panels),
      panels(panels),
      beam(beam),
      topOpening(topOpening),
      bottomOpening(bottomOpening),
      lighting(lighting) {
    if (!lighting) return;
    sky = lighting->skyColor;
    equator = lighting->equatorColor;
    ground = lighting->groundColor;
}

void RuzizudedPhaseAppearance::Apply(const RuzizudedPhaseSettings::Phase* phase) {
    if (phase) {
        applied = *phase;
        frame.Set("_Color", phase->phase2FrameTint);
        panels.Set("_Color", phase->phase2PanelsTint);
    } else {
        applied.reset();
        frame.Restore();
        panels.Restore();
    }
    // Repeats the current visibility, so that a change of phase in the middle of a fade keeps the
    // beam as dim as it was. It reads `applied`, which must be set before.
    SetBeamVisibility(beamVisibility);
    topOpening.Show(applied);
    bottomOpening.Show(applied);
    if (!lighting) return;
    lighting->skyColor = phase ? phase->skyColor : sky;
    lighting->equatorColor = phase ? phase->equatorColor : equator;
    lighting->groundColor = phase ? phase->groundColor : ground;
    lighting->ShowChanges();
}

void RuzizudedPhaseAppearance::SetBeamVisibility(float value) {
    static const PropertyId TINT("_TintColor");
    beamVisibility = std::clamp(value, 0.f, 1.f);
    Color factor = Mix(CLEAR, WHITE, beamVisibility);
    if (applied) beam.Set(TINT, applied->beamTintColor * factor);
    else if (beamVisibility < 1) beam.Multiply(TINT, factor);
    else beam.Restore();
}

void RuzizudedPhaseAppearance::SetOpeningAnimationScale(std::optional<Vector2> top, std::optional<Vector2> bottom) {
    topOpening.animationScale = top;
    bottomOpening.animationScale = bottom;
    topOpening.Show(applied);
    bottomOpening.Show(applied);
}

void RuzizudedPhaseAppearance::Dispose() {
    // Visibility and clip scales are reset first, because Apply reads them while it restores the
    // rest.
    beamVisibility = 1;
    topOpening.animationScale = bottomOpening.animationScale = std::nullopt;
    Apply(nullptr);
}

}   // namespace game
