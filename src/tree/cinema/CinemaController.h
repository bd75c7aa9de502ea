#pragma once

#include "engine/base/Lock.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace game {

class FutureBreachCameraEffects;
class GlitchCameraShader;

// Directs what the story does to the picture of a scene's camera: glitches, the jump towards the semblance and away
// from it, and the boot that ends an intro. Callers fire an effect and forget it:
//
//     cinema().MinorEffect3(0.3_s);
class CinemaController final : public engine::Component {
public:
    inline static engine::Lock IsSingularityRunning;   // held while the first crash plays

    engine::Camera& cam() const;
    GlitchCameraShader& glitch() const { return *glitchShader; }   // seen while the shader is enabled
    FutureBreachCameraEffects& pulses() const;

    // -- Bursts of glitch, on real time. The end of a burst also ends the bursts that began after it.

    void MinorEffect();                             // a short burst, with a crackle
    void MinorEffect2();                            // a long burst, with a roar
    void MinorEffect3(engine::Duration duration);   // a silent burst

    // -- Looks of the glitch

    void TriggerFirstPrestigeGlitchEffect();   // lasts until somebody disables the glitch
    void DefaultGlitchSettings();
    void EndGlitchNormal();

    // -- The camera springs back to its place from nearer, or from further away

    static constexpr float enterRuzizudedDist = 40, exitRuzizudedDist = -20;
    static constexpr engine::Duration enterRuzizudedDur = engine::Duration::Seconds(0.5);
    static constexpr engine::Duration exitRuzizudedDur = enterRuzizudedDur;
    // Meanwhile colours part by so many pixels and come together again, and the glitch is seen for a moment.
    static constexpr float minorEffect3ChromAmt = 200;
    static constexpr engine::Duration minorEffect3ChromDur = engine::Duration::Seconds(1);
    static constexpr engine::Duration minorEffect3GlitchDur = engine::Duration::Seconds(0.2);
    void EnterRuzizudedEffect() { Spring(enterRuzizudedDist, minorEffect3ChromAmt); }
    void ExitRuzizudedEffect() { Spring(exitRuzizudedDist, -minorEffect3ChromAmt); }

    // -- The picture falls apart, and a simulation begins

    void DinoIntroBoot();
    void BeyondIntroBoot();
    void WelcomeBoot();
    static void DinoCut();
    static void BeyondCut();
    void WorldCut();

    // Starts the first crash, without a question.
    static void StartSingularityGlitchSequence() { OnFirstCrashDue.Raise(); }
    inline static engine::Event<> OnFirstCrashDue;
    static void CheckAndCloseAchievmentsPopups();

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    void DisableFirstPrestigeGlitchEffect();
    void EndFirstLevelGlitch() { EndGlitchNormal(); }
    void EndExtraGlitchEndingImpact();

private:
    void ResetResolution();
    void Spring(float distance, float aberration);
    engine::Routine Boot();
    engine::Routine BootInto(void (*cut)());
    engine::Routine BootIntoWorld();
    engine::Routine WaitForFirstTap();

    GlitchCameraShader* glitchShader = nullptr;
    bool bootStarted = false;
    engine::Tween springing, parting;
};

// The controller beside the camera that shows the running scene. The first call adds it.
CinemaController& cinema();

}   // namespace game
