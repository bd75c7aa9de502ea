/*
 * Adds short jolts to a camera by writing its aberration and inversion and by shifting its
 * projection before it draws. Pulse stores the peaks, and OnFrame scales them by a strength that
 * falls from 1 to 0. A held negative and the resting aberration live apart from the pulse and
 * outlast its natural end. The component is enabled only while a pulse or a held negative needs
 * it.
 */
#include "tree/cinema/FutureBreachCameraEffects.h"

#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

FutureBreachCameraEffects& FutureBreachCameraEffects::Of(Camera& camera) {
    if (auto* found = camera.Get<FutureBreachCameraEffects>()) return *found;
    auto& added = camera.object().Add<FutureBreachCameraEffects>();
    added.SetEnabled(false);
    return added;
}

void FutureBreachCameraEffects::Pulse(Duration length, float chromaticAmount, float shakeAmount, bool invert) {
    Camera& camera = *Get<Camera>();
    // During a pulse the camera's value includes the pulse's share. Storing it again would make
    // that share permanent.
    if (!pulsing) originalChromatic = camera.effects.vignette.aberration;
    elapsed = 0;
    duration = float(length.Seconds());
    chromaticPeak = chromaticAmount;
    shakePeak = shakeAmount;
    inversionPeak = invert ? 1 : 0;
    pulsing = true;
    // Leaves before Strength could divide by zero. A pulse without length thus also ends a running
    // one.
    if (duration <= 0) return EndPulse();
    SetEnabled(true);
    // A new pulse without a shake must not inherit the shake of the one it replaces.
    camera.beforeDraw = nullptr;
    if (shakePeak > 0) camera.beforeDraw = [this](const Matrix& projection) { return Shaken(projection); };
    Apply();
}

void FutureBreachCameraEffects::StopPulse() {
    inversionHeld = false;
    EndPulse();
}

void FutureBreachCameraEffects::HoldInversion() {
    inversionHeld = true;
    SetEnabled(true);
    Apply();
}

void FutureBreachCameraEffects::ReleaseInversion() {
    inversionHeld = false;
    // Ends the running pulse's own negative too, while its colours and shake go on.
    inversionPeak = 0;
    Apply();
    SetEnabled(pulsing);
}

float FutureBreachCameraEffects::InversionAmount() const { return inversionHeld ? 1 : inversionPeak * Strength(); }

void FutureBreachCameraEffects::SetAberration(float pixels) {
    originalChromatic = pixels;
    // With 10 pixels at rest and a peak of 20, the middle of a pulse shows 20.
    Get<Camera>()->effects.vignette.aberration = pixels + chromaticPeak * Strength();
}

void FutureBreachCameraEffects::OnFrame() {
    if (!pulsing) return;
    elapsed += FrameTime::Real();
    if (elapsed >= duration) EndPulse();
    else Apply();
}

void FutureBreachCameraEffects::Apply() {
    Get<Camera>()->effects.inversion = InversionAmount();
    // Without a pulse the stored resting value may be stale, so the camera's own is left alone.
    if (pulsing) SetAberration(originalChromatic);
}

void FutureBreachCameraEffects::EndPulse() {
    Camera* camera = Get<Camera>();
    if (!camera) return;   // the camera was destroyed first
    // Clearing the flag first makes Strength 0, so the next lines write exactly the resting
    // values.
    if (std::exchange(pulsing, false)) {
        camera->beforeDraw = nullptr;
        SetAberration(originalChromatic);
    }
    Apply();
    SetEnabled(inversionHeld);
}

Matrix FutureBreachCameraEffects::Shaken(Matrix projection) const {
    constexpr double WAVES_A_SECOND = 35;
    // The remainder is taken in double precision and stays below 1000 seconds, so the float keeps
    // enough fraction for smooth noise.
    float at = float(std::fmod(clocks().RealTime(), 1000) * WAVES_A_SECOND);
    Vector2 offset = (Vector2(PerlinNoise(at, 0), PerlinNoise(0, at)) * 2.f - 1.f) * shakePeak * Strength();
    // With perspective, the third column is multiplied by depth, which the later division takes
    // out again, so near and far shift alike. Without perspective, the fourth column moves the
    // picture directly.
    projection[Get<Camera>()->hasPerspective ? 2 : 3] += Vector4(offset, 0, 0);
    return projection;
}

}   // namespace game
