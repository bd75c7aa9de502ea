#pragma once

#include "chamber/crash/CrashCamera.h"
#include "engine/scene/Component.h"

namespace game {

// The validation that fails: the chamber charges, the gardens turn into wireframes, the semblance bursts, and behind a
// crash screen reality reboots. Nothing is saved before that reboot. It stands on an object that outlives the scene,
// and holds its screen up until ChamberRepair has the broken chamber in view.
class FirstCrashRunner final : public engine::Component {
public:
    static void StartFirstCrash(bool showConfirmation);   // runs once at a time
    static FirstCrashRunner* Running() { return running.Get(); }

    std::optional<CrashCamera::Pose> chamberCamera;   // where the crash left the camera
    bool recoveryViewReady = false;

    // --- For tests and tools

    static bool IsFirstCrashRunning() { return bool(running); }

private:
    engine::Routine StartFirstCrashCR(bool showConfirmation);
    engine::Routine Confirm(bool* isConfirmed);
    static engine::Routine PlayInScene(engine::Ref<FirstCrashRunner> runner);
    engine::Routine ShowCrashScreen();
    engine::Routine RebootAndReload();

    inline static engine::Ref<FirstCrashRunner> running;
    engine::Ref<engine::SceneObject> crashCanvas;
    bool hasPlayed = false;
};

}   // namespace game
