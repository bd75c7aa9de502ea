#pragma once

#include "engine/canvas/Image.h"

namespace Quill::UI {
class QuillFillBar;
}

namespace game {

// All that there is to see of a unit's rings at one moment.
struct RingState {
    // The inner ring: how far the level is.
    bool showsPrediction = false;
    float prediction = 0;
    engine::Color predictionColor;
    // The outer ring has a segment for each level of the tier. Some of them may be lit.
    bool showsRefinement = true;
    int completed = 0, segments = 1;
    engine::Color refinementColor;
    int litFrom = 0, litTo = 0;
    engine::Color litColor;
    engine::Color trackColor;
    // In the middle, the icon crumbles away while a picture of the future takes its place.
    engine::Color centerColor = engine::CLEAR, iconColor;
    const engine::Sprite *icon = nullptr, *picture = nullptr;
    float pictureShare = 0;
};

// Draws a RingState: on a card, beside a countdown, in the world and in the question whether to refine.
class PredictionRings final : public engine::Component {
public:
    // With a small `size` there is room for one ring, and for no middle.
    static PredictionRings& AddTo(engine::SceneObject& parent, float size);

    void Show(const RingState& state);
    const RingState& State() const { return shown; }
    engine::SceneObject& Middle() const { return center->object(); }

private:
    RingState shown;
    float size = 0, thickness = 0;
    Quill::UI::QuillFillBar *predictionRing = nullptr, *refinementRing = nullptr;
    engine::Image *center = nullptr, *icon = nullptr, *picture = nullptr;
};

}   // namespace game
