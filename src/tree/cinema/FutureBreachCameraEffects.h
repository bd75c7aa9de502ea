#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace game {

// Short jolts of the picture of the camera beside it: colours part, the picture shakes, and it may turn into its
// negative. Each fades evenly, on real time. Between jolts this component is disabled.
class FutureBreachCameraEffects final : public engine::Component {
public:
    static FutureBreachCameraEffects& Of(engine::Camera& camera);   // adds the effects if the camera has none

    // A new pulse takes the place of a running one. Colours part by pixels; a shake of 1 is half the picture.
    void Pulse(engine::Duration duration, float chromaticAmount, float shakeAmount, bool invert);
    void StopPulse();   // also ends a held negative
    bool IsPulsing() const { return pulsing; }

    // The negative stays until it is released.
    void HoldInversion();
    void ReleaseInversion();
    float InversionAmount() const;

    // How far colours part while there is no pulse. A pulse adds to it.
    void SetAberration(float pixels);

    void OnFrame() override;
    void OnDisable() override { StopPulse(); }

private:
    float Strength() const { return pulsing ? 1 - elapsed / duration : 0; }
    void Apply();
    void EndPulse();
    engine::Matrix Shaken(engine::Matrix projection) const;

    bool pulsing = false, inversionHeld = false;
    float elapsed = 0, duration = 0;
    float originalChromatic = 0, chromaticPeak = 0, shakePeak = 0, inversionPeak = 0;
};

}   // namespace game
