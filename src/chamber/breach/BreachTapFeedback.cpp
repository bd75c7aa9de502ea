/*
 * Plays short pulses of screen effects, sound and particles, each fading from full strength to
 * nothing. A pulse that touches the screen takes the hold through Screen(), and AdvanceTime gives
 * it up once nothing fades, pulses or is inverted. Each kind of pulse has its own channel, so a
 * new tap restarts its fade while the others go on.
 */
#include "chamber/breach/BreachTapFeedback.h"

#include "engine/render/Particles.h"
#include "presentation/audio/AudioController.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/FutureBreachCameraEffects.h"

using namespace engine;

namespace game {

ScreenHold& BreachTapFeedback::Screen() { return screen ? *screen : screen.emplace(); }

void BreachTapFeedback::PulseGlitch(const Settings::Glitch& glitch) {
    if (!settings.enableGlitches) return;
    // Called only to take the hold before the pulse begins.
    Screen();
    cinema().pulses().Pulse(glitch.duration, glitch.chromatic, glitch.shake, false);
    AudioController::getSingleton().PlaySfx(glitch.sound);
}

void BreachTapFeedback::Fade(Channel channel, Duration duration, std::function<void(float)> show) {
    // Shows the peak at once, without waiting for the tween's first step. With no duration, Play
    // then applies the end directly, which leaves `show` at 0.
    show(1);
    animations.Play(owner, channel, duration, Linear, [show](float t) { show(1 - t); });
}

void BreachTapFeedback::PulseBloom() {
    if (!settings.enableBloom) return;
    // The starting point is the strength from before the hold, so quick taps don't add up. From 1
    // with a peak of 3, half a pulse left gives 2. The switch is read again in each step, so
    // turning bloom off takes effect during a fade.
    Fade(BLOOM, settings.bloomDuration, [this, before = Screen().EffectsBefore().bloom.strength](float left) {
        Screen().Effects().bloom.strength = std::lerp(before, settings.bloomPeak, settings.enableBloom ? left : 0);
    });
}

void BreachTapFeedback::PulseFisheye(const Settings::Band& band) {
    if (!settings.enableFisheye) return;
    Fade(FISHEYE, settings.fisheyeDuration, [this, peak = band.fisheyeStrength](float left) {
        Screen().Effects().fisheye.strength = Vector2(settings.enableFisheye ? peak * left : 0);
    });
}

void BreachTapFeedback::PulseVortex(const Settings::Band& band) {
    if (!settings.enableVortex) return;
    // The sign is random too: a draw of -0.5 with an angle of 40 twists to -20 and unwinds from
    // there.
    float peak = float(engine::random().Range(-1.0, 1.0)) * band.vortexAngle;
    Fade(VORTEX, settings.vortexDuration,
         [this, peak](float left) { Screen().Effects().vortex.angle = settings.enableVortex ? peak * left : 0; });
}

void BreachTapFeedback::PulseVignette(const Settings::Band& band) {
    Fade(VIGNETTE, settings.vignetteFlashDuration, [this, flash = band.vignetteFlashColor](float left) {
        Screen().Effects().vignette.color = Mix(Screen().EffectsBefore().vignette.color, flash, left);
    });
}

void BreachTapFeedback::EmitMembraneParticles(const Settings::Band& band, bool tearsTheLine) {
    figure.membraneParticles->Emit(band.membraneParticleCount);
    if (tearsTheLine) figure.membraneParticlesLine->Emit(1);
}

void BreachTapFeedback::FlashMembranes() {
    constexpr Duration HELD = 0.2_s;
    WhitenMembranes(1);
    // Whitens again in each step of the hold, because new particles are born in their own colour.
    // The fade then takes over the same channel.
    animations.Play(
        owner, MEMBRANES, HELD, Linear, [this](float) { WhitenMembranes(1); }, false,
        [this] { Fade(MEMBRANES, settings.membraneFlashFadeDuration, [this](float left) { WhitenMembranes(left); }); });
}

void BreachTapFeedback::WhitenMembranes(float amount) {
    for (const auto& drift : {figure.membraneParticlesL, figure.membraneParticlesR}) {
        if (!drift) continue;
        Color color = Mix(drift->startColor.At(0), WHITE, amount);
        // Keeps each particle's own alpha, so that those fading in or out don't flash up.
        for (Particle& particle : drift->Particles()) particle.color = color.WithAlpha(particle.color.a);
    }
}

void BreachTapFeedback::PlayFinaleInversion() {
    if (!settings.enableGlitches) return;
    PulseGlitch({settings.major.duration, 0, settings.major.shake, "breachFinal"_sound});
    cinema().pulses().HoldInversion();
    isInverted = true;
}

void BreachTapFeedback::StopFinaleInversion() {
    // The exchange makes a second call do nothing, so one hold of the inversion is released once.
    if (std::exchange(isInverted, false)) cinema().pulses().ReleaseInversion();
}

void BreachTapFeedback::AdvanceTime() {
    if (!screen) return;
    FutureBreachCameraEffects& pulses = cinema().pulses();
    if (!settings.enableGlitches) pulses.StopPulse();
    if (!animations.IsAnimating() && !isInverted && !pulses.IsPulsing()) screen.reset();
}

void BreachTapFeedback::Stop() {
    animations.Stop();
    // A stopped tween never reaches its end, so the membranes get their colour back here.
    WhitenMembranes(0);
    isInverted = false;
    screen.reset();
}

}   // namespace game
