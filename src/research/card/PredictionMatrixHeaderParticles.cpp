/*
 * Moves a fixed set of specks through a header and tints its background in the same rhythm.
 * SetResearching only sets the goal: OnFrame moves the visibility towards it, advances the phase
 * and calls Show, which derives the whole picture from these two numbers. No speck has a state of
 * its own, so a single call of Show is enough to put everything right.
 */
#include "research/card/PredictionMatrixHeaderParticles.h"

#include "engine/base/Clocks.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixIconAnimator.h"

using namespace engine;

namespace game {

using Particles = PredictionMatrixHeaderParticles;

constexpr float SPECK = 6;

Particles& Particles::AddTo(Image& background, int count) {
    background.object().Add<Clip>().SetRadius(background.Style().radius);
    return background.object().Add<Particles>([&](Particles& added) {
        added.background = background;
        added.backgroundColor = background.GetColor();
        for (int i = 0; i < count; ++i) {
            Image& speck = MatrixLook::AddPatch(background.object(), "speck", Vector2(SPECK), SPECK);
            // The spread across the width is fixed by the index: the first specks stand at about
            // 0.62, 0.24 and 0.85 of it.
            speck.rect().SetAnchors({Variation(i, 0), 0});
            speck.SetEnabled(false);
            added.particles.push_back(speck);
        }
    });
}

void Particles::StopAndReset() {
    isResearching = false;
    // The last Show at visibility 0 hides the specks and gives the background its own colour back.
    // Without it they would stay as they were, since OnFrame does nothing from here on.
    if (std::exchange(visibility, 0) > 0) Show();
}

void Particles::OnFrame() {
    constexpr float FADE_IN = 0.2f, FADE_OUT = 0.4f, LIFETIME = 2.2f;
    if (!isResearching && visibility <= 0) return;
    float seconds = float(clocks().RealDeltaTime());
    // The negative time makes the same sum fade out: 0.1 seconds add 0.5 while researching and
    // take away 0.25 afterwards.
    visibility = std::clamp(visibility + seconds / (isResearching ? FADE_IN : -FADE_OUT), 0.f, 1.f);
    localPhase = glm::fract(localPhase + seconds / LIFETIME);
    Show();
}

void Particles::Show() {
    constexpr float BACKGROUND_PULSE = 0.18f, PEAK_OPACITY = 0.36f, SIDEWAYS_DRIFT = 12;
    float phase = followsIcons ? PredictionMatrixIconAnimator::CyclePhase() : localPhase;
    float echo = followsIcons ? PredictionMatrixIconAnimator::EchoStrength()
                              : 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * phase);
    background->SetColor(
        Mix(backgroundColor, WHITE.WithAlpha(backgroundColor.a), echo * BACKGROUND_PULSE * visibility));

    for (int i = 0, count = int(particles.size()); i < count; ++i) {
        Image& speck = *particles[size_t(i)];
        // The specks share one phase, spaced evenly: with four of them at phase 0.5 they are at
        // 0.5, 0.75, 0 and 0.25 of their way.
        float way = glm::fract(phase + float(i) / float(count));
        // The light rises over the first tenth of the way and fades from 0.45 on. It is 0 at both
        // ends, so the jump back to the start can't be seen.
        float light = std::min(way / 0.1f, 1.f) * (1 - glm::smoothstep(0.45f, 1.f, way));
        float alpha = (1 + 0.2f * echo) * visibility * (0.65f + 0.35f * Variation(i, 0.53f)) * PEAK_OPACITY * light;
        speck.SetEnabled(alpha > 0.001f);
        speck.SetAlpha(alpha);
        speck.object().SetScale(1 - 0.12f * way);
        // The way is one speck longer than the header is high: at a height of 40 it runs from -3
        // to 43.
        speck.rect().SetAnchoredPosition({way * SIDEWAYS_DRIFT * (2 * Variation(i, 0.29f) - 1),
                                          way * (SPECK + background->rect().Height()) - SPECK / 2});
    }
}

}   // namespace game
