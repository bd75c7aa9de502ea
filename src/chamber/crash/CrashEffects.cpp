/*
 * Changes the screen effects, the glitch shader and two looping sounds. Glitch resolution, bloom
 * and the vignette's softness are computed from the values that `screen` kept from before, not
 * from the current ones, so they can be set every frame without the changes adding up. The flare
 * and the loops are made on demand and belong to this class, whose end removes them.
 */
#include "chamber/crash/CrashEffects.h"

#include "chamber/crash/CrashCamera.h"
#include "core/GameController.h"
#include "engine/pictures/Sprite.h"
#include "engine/sound/AudioSource.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/FutureBreachCameraEffects.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

// -- The picture

CrashEffects::~CrashEffects() {
    StopSounds();
    if (explosionFlare) explosionFlare->object().Destroy();
}

void CrashEffects::SetGlitch(float amount, float minimumResolution) {
    amount = std::clamp(amount, 0.f, 1.f);
    auto resolution = [&](float own) {
        // An override beats the blend; without one the resolution goes from its own value at 0 to
        // minimumResolution at 1.
        return GlitchResolutionOverride.value_or(std::lerp(own, minimumResolution, amount));
    };
    GlitchCameraShader& glitch = cinema().glitch();
    glitch.HorizontalResolution = resolution(screen.GlitchBefore().HorizontalResolution);
    glitch.VerticalResolution = resolution(screen.GlitchBefore().VerticalResolution);
    glitch.WhiteNoiseIntensity = glitch.WaveNoiseIntensity = amount;
    glitch.EnableScanlineGlitch = glitch.EnableShakeGlitch = true;
    // The root makes a weak glitch show early: an amount of 0.25 gives half the strength.
    glitch.strength = std::sqrt(amount);
    glitch.SetEnabled(amount > 0);
}

void CrashEffects::Shake(float strength, bool invert, Duration duration) {
    cinema().pulses().Pulse(duration, 5 * strength, 0.025f * strength, invert);
}

void CrashEffects::LensPulse(float strength) {
    screen.Effects().fisheye.strength = Vector2(0.5f * strength);
    screen.Effects().vortex.angle = 10 * strength;
}

void CrashEffects::ExplosionFlare(const Vector3& where, float progress, float opacity) {
    constexpr float LEAST = 20;
    SceneObject& cover = ui().black->object();
    if (!explosionFlare) {
        explosionFlare = AddRect(*cover.Parent(), "Ruzizuded explosion flare").object().Add<Image>();
        // Placed right after the black cover among its siblings, so that the cover doesn't hide
        // it.
        explosionFlare->object().SetSiblingIndex(cover.SiblingIndex() + 1);
        explosionFlare->SetSprite(FindSprite("sprites/story/explosion"));
        explosionFlare->takesPointer = false;
    }
    Vector2 place = Vector2(Rig().cam().WorldToScreen(where)) / Rig().cam().PictureSize();
    // At its full size the square reaches 1.25 diagonals from its centre, enough to span the
    // picture even from a corner and however it is turned.
    float side = std::lerp(LEAST, 2.5f * glm::length(RectOf(cover).Size()), OutCubic(progress));
    RectOf(explosionFlare->object()).PlaceAt(place, {0, 0}, Vector2(side)).SetPivot(CENTER);
    explosionFlare->object().SetRotation(glm::angleAxis(glm::radians(25 * progress), Vector3(0, 0, 1)));
    explosionFlare->SetColor(WHITE.WithAlpha(opacity));
    explosionFlare->object().SetActive(opacity > 0);
}

Color CrashEffects::NormalVignette() {
    const GameView& view = *GameController::CurrentView();
    return view.vignetteColor.Faded(view.vignetteStrength);
}

// A vignette that is stronger than the chamber's own also reaches further in.
void CrashEffects::SetVignette(const Color& color) {
    auto& vignette = screen.Effects().vignette;
    // The excess is the part used of the room above the normal strength: with a normal of 0.4, a
    // strength of 0.7 uses half of it. The 0.01 avoids a division by zero if the normal strength
    // is 1.
    float normal = NormalVignette().a, excess = std::max(color.a - normal, 0.f) / std::max(1 - normal, 0.01f);
    vignette.color = color.WithAlpha(1);
    vignette.strength = color.a;
    vignette.softness = std::lerp(screen.EffectsBefore().vignette.softness, 0.85f, excess);
}

void CrashEffects::SetBloom(float part) {
    screen.Effects().bloom.strength = screen.EffectsBefore().bloom.strength * part;
}

// -- The sounds

AudioSource& PlayLoop(SceneObject& holder, SoundId sound, float volume, float pitch) {
    AudioController& audio = AudioController::getSingleton();
    auto& source = holder.Add<AudioSource>();
    SfxInfo* info = audio.TryGetSfxInfo(sound);
    if (!info) return source;
    audio.RouteSfxSource(&source);
    source.SetClip(info->GetClip());
    source.SetLoops(true);
    source.SetVolume(volume * info->volumeMultiplier);
    source.SetPitch(pitch);
    source.Play();
    return source;
}

void CrashEffects::StartCharge() { charge = PlayLoop(cinema().object(), "QuantumCharge"_sound, 0.12f); }
void CrashEffects::StartSiren() { siren = PlayLoop(cinema().object(), "Alert"_sound, 0.6f); }

void CrashEffects::SetCharge(float intensity) {
    // The range is 0.12 to 0.8; it begins at the volume that StartCharge asks for.
    if (charge) charge->SetVolume(0.12f + 0.68f * std::clamp(intensity, 0.f, 1.f));
}

void CrashEffects::StopSounds() {
    // The members are emptied as they are read, so the destructor may call this again after a
    // stop.
    for (const Ref<AudioSource>& loop : {std::exchange(charge, nullptr), std::exchange(siren, nullptr)})
        if (loop) Destroy(*loop);
}

}   // namespace game
