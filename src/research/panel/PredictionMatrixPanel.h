#pragma once

#include "engine/base/Lasting.h"
#include "presentation/audio/SfxHandle.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudLayout.h"
#include "ui/hud/HudState.h"

namespace engine {
class Label;
}

namespace game {

class PredictionMatrixHolder;

// The tab of the prediction matrix in the reality engine: what runs, and the five holders with their units.
class PredictionMatrixPanel final : public DashboardPanel {
public:
    // Leads to the matrix from every view.
    static void OpenPredictionMatrix(HudState state = HudState::Maximized,
                                     engine::Duration duration = HudLayout::DEFAULT_SLIDE, bool centerCamera = true);
    // The panel opens at the prediction that is ready, also if a future waits to be claimed.
    inline static engine::Lasting<bool> leadsToPrediction = false;
    static void CenterCameraOnWorldObject();   // in the engine's view, unless a sequence has the camera
    static void ShowPredictionMatrixInfo();

    std::vector<engine::Ref<PredictionMatrixHolder>> Holders;   // empty until the panel is first shown
    bool IsPredictionTabVisible() const;

    bool IsTabShown() const override;
    int GetCount() override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    bool IsOpen() const;
    void Build();
    void RefreshHolders();
    void ShowWhatWaits();
    void RefreshProcessingAudio();
    void PlayCompletionSound();

    engine::Ref<engine::Label> predictionSpeedText;
    engine::Tween showing;
    SfxHandle processingLoop, completionSound;
};

}   // namespace game
