/*
 * Builds round progress displays and paints them from a RingState. AddTo makes two rings and, from
 * a size of 30 up, a middle with an icon and a picture. Show keeps a copy of the state and passes
 * it on to those parts. A null center marks the small form, for which Show ends early.
 */
#include "research/card/PredictionRings.h"

#include "research/card/MatrixLook.h"
#include "ui/kit/QuillFillBar.h"

using namespace engine;

namespace game {

using Quill::UI::QuillFillBar;

static QuillFillBar& AddRing(SceneObject& parent, const char* name, float size, float thickness) {
    auto& ring = AddRect(parent, name).PlaceAt(CENTER, {0, 0}, Vector2(size)).object().Add<QuillFillBar>();
    ring.SetFill({.method = FillMethod::Radial360, .amount = 0, .origin = 2});
    ring.SetThickness(thickness);
    ring.SetInset(0);
    ring.SetSegmentBackground(true);
    ring.takesPointer = false;
    return ring;
}

PredictionRings& PredictionRings::AddTo(SceneObject& parent, float size) {
    SceneObject& object = AddRect(parent, "rings").PlaceAt(CENTER, {0, 0}, Vector2(size)).object();
    object.Add<LayoutElement>().SetMin(Vector2(size)).SetPreferred(Vector2(size));
    return object.Add<PredictionRings>([&](PredictionRings& rings) {
        // At size 88 the outer ring is 6.6 thick and the inner ring measures 70.4. At size 14 both
        // measure 14 and are 3.08 thick, so they coincide and only one should be shown.
        bool isSmall = size < 30;
        rings.size = size;
        rings.thickness = size * (isSmall ? 0.22f : 0.075f);
        rings.refinementRing = &AddRing(object, "refinement", size, rings.thickness);
        rings.predictionRing =
            &AddRing(object, "prediction", size * (isSmall ? 1 : 0.8f), size * (isSmall ? 0.22f : 0.04f));
        if (isSmall) return;
        // Middle() dereferences center, so center has to be made before the icon and the picture.
        // On small rings Middle() must not be called.
        rings.center = &MatrixLook::AddPatch(object, "center", Vector2(size * 0.68f), size);
        rings.icon = &Look::AddIcon(rings.Middle(), nullptr, size * 0.44f);
        rings.picture = &MatrixLook::AddPatch(rings.Middle(), "picture", Vector2(size * 0.68f), size);
    });
}

void PredictionRings::Show(const RingState& state) {
    constexpr float WIDEST_GAP = 2;
    shown = state;
    predictionRing->SetEnabled(state.showsPrediction);
    predictionRing->SetFillAmount(state.prediction);
    predictionRing->SetColor(state.predictionColor);
    predictionRing->SetBackgroundColor(state.trackColor);

    // At least 1, because the fill and the highlight are divided by it.
    float segments = float(std::max(state.segments, 1));
    refinementRing->SetEnabled(state.showsRefinement);
    refinementRing->SetSegments(center ? state.segments : 1);
    // The gap is at most 35% of a segment's arc. At size 88, 10 segments would allow about 8.9 and
    // are capped at 2, while 50 segments get about 1.8.
    refinementRing->SetSegmentSpacing(
        std::min(WIDEST_GAP, (size - thickness) * std::numbers::pi_v<float> / segments * 0.35f));
    refinementRing->SetFillAmount(std::clamp(float(state.completed) / segments, 0.f, 1.f));
    refinementRing->SetColor(state.refinementColor);
    refinementRing->SetBackgroundColor(state.trackColor);
    refinementRing->SetFillHighlight(float(state.litFrom) / segments, float(state.litTo) / segments, 1, state.litColor);
    if (!center) return;

    center->SetColor(state.centerColor);
    icon->SetEnabled(state.icon);
    icon->SetSprite(state.icon);
    icon->SetColor(state.iconColor);
    // The two dissolve in opposite directions: a share of 0.25 dissolves a quarter of the icon and
    // three quarters of the picture.
    icon->SetDissolve(state.pictureShare);
    picture->SetEnabled(state.picture);
    picture->SetSprite(state.picture);
    picture->SetDissolve(1 - state.pictureShare);
}

}   // namespace game
