#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "tree/gardens/reveal/Reveal.h"

namespace engine {
class Animator;
}

namespace game {

// The three rockets of a spaceport. When the spaceport is revealed, the rockets lift off one after the other; later
// each flies by itself from time to time, though not while the player looks at them.
class OrbitalCivGardenController final : public engine::Component, public IRevealListener {
public:
    static constexpr size_t ROCKETS = 3;

    // These animators have the states "liftoff" and "automatic launch".
    std::array<engine::Ref<engine::Animator>, ROCKETS> rockets;
    engine::Ref<GardenObject> orbitalCivGardenObject;
    bool idleLaunchingEnabled = true;
    float idleLaunchInterval = 50, unlockLaunchSpacing = 1.5f;   // in seconds
    engine::Vector3 idleLaunchInitialDelays{45, 0, 0};

    void LaunchForUnlock();
    static bool TryLaunchRocket(engine::Animator* rocket);   // false while the rocket flies
    static bool IsRocketInFlight(const engine::Animator* rocket);

    void Advance(float seconds);

    void OnRevealed() override { LaunchForUnlock(); }
    void OnEnable() override { ResetIdleTimers(); }
    void OnFrame() override;
    void OnDisable() override { nextUnlockRocket = ROCKETS; }

    // --- For tests and tools

    void LaunchRocket1() const { TryLaunchRocket(rockets[0].Get()); }
    void LaunchRocket2() const { TryLaunchRocket(rockets[1].Get()); }
    void LaunchRocket3() const { TryLaunchRocket(rockets[2].Get()); }
    void LaunchAllRockets() const;

private:
    float Interval() const { return std::max(idleLaunchInterval, 0.1f); }
    void ResetIdleTimers();
    void AdvanceUnlock(float seconds);
    void AdvanceIdle(float seconds);

    engine::Vector3 idleLaunchTimers{0};
    float scheduledInterval = 1, unlockLaunchElapsed = 0;
    size_t nextUnlockRocket = ROCKETS;   // at this value, no rocket is due
};

}   // namespace game
