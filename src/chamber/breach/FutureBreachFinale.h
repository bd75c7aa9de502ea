#pragma once

#include "chamber/breach/BreachTapFeedback.h"

namespace game {

// The ending of the breach: the last cells implode into a sparkle, a line cuts the red skin in two, the skin dissolves,
// and the light of the future falls through. It runs in real time.
class FutureBreachFinale {
public:
    FutureBreachFinale(engine::Component& owner, const FutureBreachFigure& figure,
                       const FutureBreachSequenceSettings& settings, BreachTapFeedback& feedback)
        : owner(owner), figure(figure), settings(settings), feedback(feedback) {}

    void Reset(bool breachCompleted);   // goes back to before the ending, or to the light that stays after it
    void Play(std::function<void()> onVerticalLineStart);
    void FadeFutureVisuals();   // fades in the glow, which comes last
    void Stop();

    bool IsAnimating() const { return imploding > 0 || animations.IsAnimating(); }
    bool HasRevealStarted() const { return hasRevealStarted; }

    void SetSpikeScale(float amount);

private:
    enum Channel {
        SPARKLE,
        VERTICAL_LINE,
        DISSOLVE,
        MEMBRANES,
        RED_PARTICLES,
        REVEAL_DELAY,
        FUTURE_LINE,
        REVEAL_FADE,
        CONTAINER_SPIN,
        FUTURE_COLOR,
        SECOND_SOUND
    };

    void After(Channel channel, engine::Duration delay, std::function<void()> call);
    void PlaySparkle(std::function<void()> done = {});
    void Implode();
    void Flash();
    void CutTheSkin();
    void Dissolve();
    void Reveal();

    engine::Component& owner;
    const FutureBreachFigure& figure;
    const FutureBreachSequenceSettings& settings;
    BreachTapFeedback& feedback;

    FutureBreachAnimation animations;
    std::function<void()> onVerticalLineStart;
    std::optional<engine::Color> lineColor, glowColor;   // the colours as they were built
    int imploding = 0;                                   // number of cells that still implode
    bool hasFlashed = false, hasRevealStarted = false;
};

}   // namespace game
