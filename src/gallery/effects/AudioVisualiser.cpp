/*
 * Makes objects move to the music. Each frame AudioVizController turns the spectrum of the audio
 * source into smoothed bands, and each BandReactor then reads one band and hands its loudness, or
 * 0 below the threshold, to React. The classes built on it differ in what React changes.
 */
#include "gallery/effects/AudioVisualiser.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

void AudioVizController::OnStart() { audioSource = AudioController::getSingleton().Get<AudioSource>(); }

void AudioVizController::OnFrame() {
    // Without a source or a reading the spectrum counts as silence, so the bands sink instead of
    // freezing.
    if (!audioSource || !audioSource->ReadSpectrum(samples)) samples.fill(0);
    Follow(samples);
}

// The widths 1, 1, 2, 2 up to 128, 128 use 510 of the 512 samples. With all samples at 1, band 0
// is 1 / 1 * 10 = 10, and band 1 is (1 + 2) / 2 * 10 = 15.
void AudioVizController::Follow(std::span<const float, 512> spectrum) {
    size_t sample = 0;
    for (size_t band = 0; band < BANDS; ++band) {
        // Bands come in pairs of the same width, each pair twice as wide as the one before. The second band of a pair
        // also counts the sum of the first.
        float sum = band % 2 ? freqBand[band - 1] / 10 : 0;
        for (size_t end = sample + (size_t(1) << band / 2); sample < end; ++sample)
            sum += spectrum[sample] * float(sample + 1);
        freqBand[band] = sum / float(sample) * 10;
    }
    for (size_t band = 0; band < BANDS; ++band) {
        if (freqBand[band] > bandBuffer[band]) {
            bandBuffer[band] = freqBand[band];
            bufferDecrease[band] = 0.005f;
        } else if (freqBand[band] < bandBuffer[band]) {
            // The step starts at 0.005 and grows by a fifth each frame, so ten frames take off
            // about 0.13.
            bandBuffer[band] = std::max(0.0f, bandBuffer[band] - bufferDecrease[band]);
            bufferDecrease[band] *= 1.2f;
        }
        freqBandMax[band] = std::max(freqBandMax[band], bandBuffer[band]);
        // The test avoids 0 / 0 before the first sound.
        audioBandBuffer[band] = freqBandMax[band] > 0 ? bandBuffer[band] / freqBandMax[band] : 0;
    }
}

void BandReactor::OnStart() {
    if (!audioController) LogWarning("An Audio Controller must be attached to the object.");
}

void BandReactor::OnFrame() {
    if (!audioController) return;
    float loudness = audioController->Band(bandFrequency);
    // React also runs with 0, which lets the object go back to rest.
    React(loudness > 0 && loudness >= threshold ? loudness : 0);
}

void AudioReactor::OnStart() {
    BandReactor::OnStart();
    startScale = object().Scale();
}

void AudioReactor::React(float loudness) {
    // This builds on the scale from OnStart, since adding to the current one would let the object
    // grow without end.
    object().SetScale(startScale + scaleBy * loudness);
    if (loudness > 0 && rotateBy != Vector3(0))
        object().SetRotation(object().Rotation() * glm::quat(glm::radians(rotateBy * loudness)));
}

void ShObjectBehaviour::OnStart() {
    AudioReactor::OnStart();
    Renderer* renderer = Get<Renderer>();
    if (!renderer) return;
    renderer->overrides.Set("originalColor", colorStart);
    renderer->overrides.Set("objectiveColor", colorEnd);
    renderer->overrides.Set("glowColor", glowColor);
}

void ShObjectBehaviour::React(float loudness) {
    AudioReactor::React(loudness);
    Renderer* renderer = Get<Renderer>();
    if (!renderer) return;
    if (color) renderer->overrides.Set("colorIntensity", loudness);
    renderer->overrides.Set("glowIntensity", glowIntensity * loudness);
}

void UnshObjectBehaviour::React(float loudness) {
    AudioReactor::React(loudness);
    auto* sprite = changeColor ? object().GetInChildren<SpriteRenderer>(Inactive::Include) : nullptr;
    if (sprite) sprite->SetColor(Mix(colorStart, colorEnd, loudness).WithAlpha(1));
}

void CharacterAnimControl::React(float) {
    // Reads the band again, because the argument is already 0 below the threshold. At exact
    // equality the flag stays as it was.
    float loudness = audioController->Band(bandFrequency);
    auto* animator = Get<Animator>();
    if (animator && loudness != threshold) animator->SetBool("Check", loudness > threshold);
}

void ParticleBehaviour::React(float loudness) {
    if (auto* particles = Get<ParticleSystem>()) particles->rate = loudness > 0 ? particlesToEmit : 0;
}

}   // namespace game
