/*
 * Runs the ending as two branches that Play starts together: the implosion of five cells, which
 * leads to the flash, the cut and the dissolving skin, and a timed reveal of the light behind. The
 * steps of the first branch follow each other through completion callbacks, and two flags shared
 * by the branches decide which of them plays the second sparkle. The tweens started here use
 * separate channels of one animation set, so steps can overlap and Stop ends them together. Reset
 * has to run before Play or FadeFutureVisuals, since it records the colours that both rely on.
 */
#include "chamber/breach/FutureBreachFinale.h"

#include "engine/animation/Tint.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

using enum FutureBreachFigure::Place;

static void PlaySound(SoundId id) { AudioController::getSingleton().PlaySfx(id); }

// The cells implode in their own animations, which this does not stop. With the count at zero,
// their late callbacks can no longer reach Flash. The inversion is ended here too, because its
// usual end lies in the callback of the first sparkle.
void FutureBreachFinale::Stop() {
    imploding = 0;
    animations.Stop();
    if (figure.spinContainer) figure.spinContainer->SetRotation({1, 0, 0, 0});
    feedback.StopFinaleInversion();
}

void FutureBreachFinale::Reset(bool breachCompleted) {
    Stop();
    hasFlashed = hasRevealStarted = false;
    figure.spinContainer->SetScale(1);
    figure.sparkleDiamond->SetActive(false);
    figure.vBreachLine->ResetVisuals();
    figure.vBreachLine->SetBackgroundAmount(0);
    for (const auto& membrane : {figure.lMembrane, figure.rMembrane}) {
        membrane->ResetVisuals();
        membrane->SetFill(1);
    }
    for (const auto& skin : {figure.redBG_L, figure.redBG_R}) {
        skin->overrides = {};
        skin->SetEnabled(true);
    }
    figure.redGlow->SetEnabled(true);
    figure.redBGParticles->object().SetScale(1);
    figure.redBGParticles->Stop(true);
    for (const auto& sparks : {figure.redBGParticles, figure.membraneParticlesL, figure.membraneParticlesR})
        sparks->Play();

    Tint line(figure.futureLine->object()), glow(figure.futureGlow->object());
    // The built colours are taken once, on the first Reset. A later one may find the line pale or
    // the glow faded, and would record that as the original.
    if (!lineColor) lineColor = line.Get();
    if (!glowColor) glowColor = glow.Get();
    float light = breachCompleted ? 1 : 0;
    line.Set(*lineColor);
    glow.Set(glowColor->Faded(light));
    figure.futureLine->object().SetScale({light, 1, 1});
    figure.futureShimmer->overrides.Set("_Alpha", light);
}

void FutureBreachFinale::SetSpikeScale(float amount) {
    figure.spikeParticles->object().SetScale(std::clamp(amount, 0.f, 1.f));
    if (amount <= 0) figure.spikeParticles->Stop(true);
}

// The delay is a tween with an empty step, so that Stop and IsAnimating cover the wait like the
// other animations.
void FutureBreachFinale::After(Channel channel, Duration delay, std::function<void()> call) {
    animations.Play(owner, channel, delay, Linear, [](float) {}, false, std::move(call));
}

void FutureBreachFinale::Play(std::function<void()> whenLineStarts) {
    onVerticalLineStart = std::move(whenLineStarts);
    hasFlashed = hasRevealStarted = false;
    Implode();
    After(REVEAL_DELAY, settings.endingFutureRevealDelay, [this] { Reveal(); });
}

void FutureBreachFinale::Implode() {
    constexpr Duration TIME = 0.6_s;
    animations.Play(owner, CONTAINER_SPIN, TIME, InExpo,
                    [this](float t) { figure.spinContainer->SetRotation(AboutAxis(Z_AXIS, 360 * t)); });
    // The count goes from 5 to 0, one step for each cell, and the callback that brings it to 0
    // starts the flash.
    imploding = 5;
    for (int place : {N, E, S, W, C}) {
        figure.cells[place]->ImplodeBoth(TIME, [this] {
            if (imploding > 0 && --imploding == 0) Flash();
        });
    }
}

void FutureBreachFinale::PlaySparkle(std::function<void()> done) {
    SceneObject& sparkle = *figure.sparkleDiamond;
    sparkle.SetScale(0);
    sparkle.SetActive(true);
    auto step = [this, &sparkle](float t) {
        // The parabola is 0 at both ends and 1 in the middle: at t = 0.25 the size is 4 * 0.25 *
        // 0.75 = 0.75 of the full scale, and at t = 0.5 all of it.
        sparkle.SetScale(4 * t * (1 - t) * settings.endingSparkleScale);
        sparkle.SetRotation(AboutAxis(Z_AXIS, settings.endingSparkleSpinDegrees * t));
    };
    animations.Play(sparkle, SPARKLE, settings.endingSparkleDuration, Linear, step, false, [&sparkle, done] {
        sparkle.SetActive(false);
        if (done) done();
    });
}

// The second sparkle comes when the first is over and the reveal has begun, whichever is later.
void FutureBreachFinale::Flash() {
    feedback.PlayFinaleInversion();
    PlaySparkle([this] {
        feedback.StopFinaleInversion();
        figure.redGlow->SetEnabled(false);
        hasFlashed = true;
        CutTheSkin();
        // If the reveal has not begun by now, hasFlashed tells Reveal to play the second sparkle
        // itself.
        if (hasRevealStarted) PlaySparkle();
    });
}

void FutureBreachFinale::CutTheSkin() {
    // Reset left the line without a track, and a line draws no light beyond its track, so this
    // must come before the fill grows.
    figure.vBreachLine->SetBackgroundAmount(1);
    if (onVerticalLineStart) onVerticalLineStart();
    PlaySound("breachRedDissolve"_sound);
    auto cut = [this](float t) {
        figure.vBreachLine->SetFill(t);
        figure.spinContainer->SetScale(1 - t);
        SetSpikeScale(1 - t);
    };
    animations.Play(owner, VERTICAL_LINE, settings.endingBreachLineDuration, settings.endingBreachLineEase, cut, false,
                    [this] { Dissolve(); });
}

void FutureBreachFinale::Dissolve() {
    PlaySound("breachRedDissolve2"_sound);
    After(SECOND_SOUND, 1.5_s, [] { PlaySound("breachRedDissolve2"_sound); });
    figure.membraneParticlesLine->Clear();
    figure.futureShimmer->overrides.Set("_Alpha", 1.f);
    const std::array skins{figure.redBG_L, figure.redBG_R};
    for (const auto& skin : skins) {
        skin->overrides.Set("_BreachEdgeEnabled", 1.f);
        skin->overrides.Set("_BreachEdgeColor", settings.endingDissolveEdgeColor);
        skin->overrides.Set("_BreachEdgeWidth", settings.endingDissolveEdgeWidth);
    }
    auto dissolve = [this, skins](float t) {
        for (const auto& skin : skins) skin->overrides.Set("_DissolveAmount", 1 - t);
        // The line narrows twice as fast as the skin dissolves: at t = 0.25 it has half its width,
        // and from t = 0.5 on it is gone.
        figure.vBreachLine->SetWidth(1 - std::min(2 * t, 1.f));
    };
    animations.Play(owner, DISSOLVE, settings.endingBackgroundDissolveDuration, Linear, dissolve, false, [this, skins] {
        for (const auto& skin : skins) skin->SetEnabled(false);
        figure.vBreachLine->SetBackgroundAmount(0);
    });
    animations.Play(owner, MEMBRANES, settings.endingMembraneDrawOutDuration, settings.endingMembraneDrawOutEase,
                    [this](float t) {
                        figure.lMembrane->SetBackgroundAmount(1 - t);
                        figure.rMembrane->SetBackgroundAmount(1 - t);
                    });
    figure.membraneParticlesL->Stop();
    figure.membraneParticlesR->Stop();
    animations.Play(
        owner, RED_PARTICLES, settings.endingRedBGParticlesShrinkDuration, settings.endingRedBGParticlesShrinkEase,
        [this](float t) { figure.redBGParticles->object().SetScale(1 - t); }, false,
        [this] { figure.redBGParticles->Stop(true); });
}

void FutureBreachFinale::Reveal() {
    constexpr Color PALE{0.8f, 0.9f, 1, 1};
    hasRevealStarted = true;
    if (hasFlashed) PlaySparkle();
    SceneObject& line = figure.futureLine->object();
    auto settle = [tint = Tint(line), pale = PALE.WithAlpha(lineColor->a), own = *lineColor](float t) {
        tint.Set(Mix(pale, own, t));
    };
    // Makes the line pale before it starts to widen, so that its own colour does not show early.
    // The same function later blends back to that colour.
    settle(0);
    animations.Play(
        line, FUTURE_LINE, settings.endingFutureLineDuration, settings.endingFutureLineEase,
        [&line](float t) { line.SetScale({t, 1, 1}); }, false,
        [this, settle] { animations.Play(owner, FUTURE_COLOR, 2.3_s, Linear, settle); });
}

void FutureBreachFinale::FadeFutureVisuals() {
    Tint glow(figure.futureGlow->object());
    // At full alpha the glow has nothing left to gain, as after Reset(true), and a new fade would
    // start it from nothing again.
    if (glow.Alpha() == glowColor->a) return;
    animations.Play(owner, REVEAL_FADE, settings.endingRevealFadeDuration, settings.endingRevealFadeEase,
                    [this, glow](float t) { glow.Set(glowColor->Faded(t)); });
}

}   // namespace game
