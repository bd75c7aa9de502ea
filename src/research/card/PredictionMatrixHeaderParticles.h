#pragma once

#include "engine/canvas/Image.h"

namespace game {

// Specks that rise through the header of a row while its unit is researched, on a background that breathes. The golden
// ratio spreads them, so that they look irregular without dice.
class PredictionMatrixHeaderParticles final : public engine::Component {
public:
    static PredictionMatrixHeaderParticles& AddTo(engine::Image& background, int count);

    bool followsIcons = false;   // it keeps step with PredictionMatrixIconAnimator instead of a clock of its own

    void SetResearching(bool researching) { isResearching = researching; }
    void StopAndReset();
    static float Variation(int index, float offset) { return glm::fract(float(index + 1) * 0.618034f + offset); }

    void OnFrame() override;
    void OnDisable() override { StopAndReset(); }

private:
    void Show();

    std::vector<engine::Ref<engine::Image>> particles;
    engine::Ref<engine::Image> background;
    engine::Color backgroundColor;
    bool isResearching = false;
    float visibility = 0, localPhase = 0;
};

}   // namespace game
