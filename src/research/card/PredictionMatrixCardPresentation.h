#pragma once

#include "engine/canvas/Label.h"
#include "research/card/PredictionRings.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

class PredictionMatrixCodeEffect;

// How a unit's card looks in each of its states: colours, rings, countdowns, and what pulses and flashes. The matrix in
// the engine's view has one, too, for its rings alone.
class PredictionMatrixCardPresentation final : public engine::Component {
public:
    enum class State { Inactive, Active, Maxed, Refinable };

    // --- Parts. All but the rings may be missing.
    engine::Ref<PredictionRings> rings, miniPredictionRing, miniRefinementRing;
    engine::Ref<engine::Image> background, activeBorder;
    engine::Ref<engine::Label> effectLabel, tierLabel, multiplier, predictionTime, maximumTime, maximumBoostLabel;
    engine::Ref<engine::SceneObject> countdowns;
    bool scaleRingsWithOrientation = true;
    void AddRings(engine::SceneObject& parent, float size);   // adds the rings with their running digits

    void SetState(bool maximum, bool active, bool canRefine);
    State GetState() const { return state; }
    void SetIcon(const engine::Sprite* icon) { ring.icon = icon; }
    void SetProgress(float prediction, int completedPredictions, int predictionsToRefine);
    void SetPredictionImage(std::optional<PredictionMatrixUnitType> unit, float progress, int completedPredictions,
                            int promotion);
    void SetCountdowns(engine::Duration remaining, engine::Duration untilMaximum);
    void ResetProgressTracking();   // the next levels are those of another unit: they don't flash
    void ApplyPalette();

    void OnCreate() override;
    void OnEnable() override;
    void OnAfterFrame() override;

private:
    bool IsAtMaximum() const { return state >= State::Maxed; }
    void ShowState();
    void ShowTexts();
    void ApplyOrientation();
    void ShowFlash();
    void ShowRings();

    State state = State::Inactive;
    RingState ring;
    engine::Ref<PredictionMatrixCodeEffect> codeEffect;
    engine::Duration shownRemaining, shownUntilMaximum;
    bool knowsLevels = false;
    std::optional<double> flashStart;   // in real time
    int flashFrom = 0;
};

}   // namespace game
