#pragma once

#include "chamber/breach/FutureBreachFigure.h"
#include "tree/cinema/ScreenHold.h"

namespace game {

// How the picture answers a tap on the breach. It holds the screen's effects only while one of them still fades.
class BreachTapFeedback {
public:
    using Settings = FutureBreachSequenceSettings;

    BreachTapFeedback(engine::Component& owner, const FutureBreachFigure& figure, const Settings& settings)
        : owner(owner), figure(figure), settings(settings) {}

    void PulseGlitch(const Settings::Glitch& glitch);
    void MinorGlitch() { PulseGlitch(settings.minor); }
    void MedGlitch() { PulseGlitch(settings.med); }
    void MajorGlitch() { PulseGlitch(settings.major); }
    void PulseBloom();
    void PulseFisheye(const Settings::Band& band);
    void PulseVortex(const Settings::Band& band);
    void PulseVignette(const Settings::Band& band);
    void EmitMembraneParticles(const Settings::Band& band, bool tearsTheLine);
    void FlashMembranes();

    // From PlayFinaleInversion to StopFinaleInversion the picture is a negative.
    void PlayFinaleInversion();
    void StopFinaleInversion();

    void AdvanceTime();   // in every frame
    void Stop();

private:
    enum Channel { BLOOM, FISHEYE, VORTEX, VIGNETTE, MEMBRANES };

    ScreenHold& Screen();
    // `show` gets what is left of the pulse, from 1 to 0.
    void Fade(Channel channel, engine::Duration duration, std::function<void(float)> show);
    void WhitenMembranes(float amount);

    engine::Component& owner;
    const FutureBreachFigure& figure;
    const Settings& settings;

    FutureBreachAnimation animations;
    std::optional<ScreenHold> screen;
    bool isInverted = false;
};

}   // namespace game
