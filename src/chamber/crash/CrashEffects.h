#pragma once

#include "core/SoundId.h"
#include "tree/cinema/ScreenHold.h"

namespace engine {
class AudioSource;
}

namespace game {

// What the crash does to picture and sound. Its end takes all of that back.
class CrashEffects {
public:
    ~CrashEffects();

    std::optional<float> GlitchResolutionOverride;
    void SetGlitch(float amount, float minimumResolution = 200);
    void Shake(float strength, bool invert, engine::Duration duration);
    void LensPulse(float strength);
    void ExplosionFlare(const engine::Vector3& where, float progress, float opacity);

    // The colour's alpha is the strength of the vignette. Bloom goes from 0 to 1, the chamber's own.
    void SetVignette(const engine::Color& color);
    static engine::Color NormalVignette();
    void SetBloom(float part);

    void StartCharge();
    void SetCharge(float intensity);
    void StartSiren();
    void StopSounds();

private:
    ScreenHold screen;
    engine::Ref<engine::Image> explosionFlare;
    engine::Ref<engine::AudioSource> charge, siren;
};

// A sound that goes on until its source is stopped or gone. It is silent if there is no such sound.
engine::AudioSource& PlayLoop(engine::SceneObject& holder, SoundId sound, float volume, float pitch = 1);

}   // namespace game
