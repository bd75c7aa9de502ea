#pragma once

#include "chamber/breach/FutureBreachFinale.h"

namespace game {

// Takes the breach's figure through twenty stages, tap by tap, however many taps the goal has. It keeps nothing in the
// save: its owner tells it how far the player has come.
class FutureBreachSequence final : public engine::Component {
public:
    static constexpr int StageCount = 20;
    static int GetStageIndex(int click, int maximum);   // -1 before the first

    FutureBreachSequenceSettings settings;
    FutureBreachFigure figure;
    BreachTapFeedback feedback{*this, figure, settings};
    FutureBreachFinale finale{*this, figure, settings, feedback};

    // Puts the figure as it stood after `savedProgress` percent of the taps.
    void Initialize(double savedProgress, bool breachCompleted);
    // Without `simulateTap` the figure moves on and the picture doesn't answer, except in the last stage.
    bool TryAdvance(bool simulateTap = true);
    bool TryJumpToStage(int stageNumber);   // stages count from 1; plays the first tap of the stage

    int TotalClicks() const { return initialized ? runMaxClicks : std::max(settings.maxClicks, StageCount); }
    double SavedProgress() const { return acceptedClicks * 100.0 / TotalClicks(); }
    bool IsComplete() const;   // all taps are in, and nothing moves any more
    std::optional<std::string> GetConfigurationError() const;

    void OnFrame() override { feedback.AdvanceTime(); }
    void OnDisable() override { StopAnimations(); }

    // --- For tests and tools

    int AcceptedClicks() const { return acceptedClicks; }
    int CurrentStage() const { return activeStage + 1; }

private:
    int ClicksBefore(int stage) const { return (TotalClicks() * stage + StageCount - 1) / StageCount; }
    int TapActionCount(int stage, int clicks) const;
    void StartStage(int index, bool immediate, bool simulateTap);
    void RunTapActions(int index, int previousClicks, bool immediate, bool simulateTap);
    void AnswerTap(int index);
    void StopAnimations();

    FutureBreachAnimation animations;
    int acceptedClicks = 0, runMaxClicks = 0, activeStage = -1;
    bool initialized = false;
};

}   // namespace game
