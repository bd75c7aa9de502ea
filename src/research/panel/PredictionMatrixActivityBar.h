#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class PredictionMatrixIconAnimator;
class Stripes;

// What is researched now: its icon, stripes in its holder's colour as far as its tier has come, and how long the level
// and the tier will take.
class PredictionMatrixActivityBar final : public engine::Component {
public:
    static PredictionMatrixActivityBar& AddTo(engine::SceneObject& parent);

    engine::Ref<engine::Label> currentPredictionText, timeToMaximumText;

    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void OnFrame() override;

private:
    void Refresh();
    void ShowTimes(engine::Duration remaining, engine::Duration laterLevels);

    engine::Ref<engine::Image> track;
    Stripes* stripedFill = nullptr;
    engine::Ref<PredictionMatrixIconAnimator> iconAnimator;
    bool isResearchActive = false;
    double nextRefresh = 0;
    std::optional<std::pair<engine::Duration, engine::Duration>> shownTimes;
};

}   // namespace game
