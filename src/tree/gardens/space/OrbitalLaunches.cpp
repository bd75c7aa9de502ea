/*
 * Starts the flight animations of three rockets: on request, in sequence after an unlock, and
 * singly on idle timers. Advance runs the unlock sequence first and then the timers, which stand
 * still while that sequence is under way. Whether a rocket flies is asked of its animator, so no
 * flag has to be kept in step.
 */
#include "tree/gardens/space/OrbitalLaunches.h"

#include "engine/animation/Animator.h"
#include "engine/render/Particles.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

constexpr const char *LIFTOFF = "liftoff", *AUTOMATIC = "automatic launch";

bool StartLaunch(Animator* rocket, const char* state) {
    if (!rocket || !rocket->IsActive() || !rocket->HasState(state)) return false;
    rocket->Play(state, 0);
    rocket->Update(0);
    return true;
}

}   // namespace

bool OrbitalCivGardenController::IsRocketInFlight(const Animator* rocket) {
    return rocket && rocket->IsActive() && (rocket->IsIn(LIFTOFF) || rocket->IsIn(AUTOMATIC));
}

bool OrbitalCivGardenController::TryLaunchRocket(Animator* rocket) {
    return !IsRocketInFlight(rocket) && StartLaunch(rocket, LIFTOFF);
}

void OrbitalCivGardenController::LaunchAllRockets() const {
    LaunchRocket1();
    LaunchRocket2();
    LaunchRocket3();
}

void OrbitalCivGardenController::ResetIdleTimers() {
    // Noting the interval here makes the ratio in AdvanceIdle 1, so the initial delays are not
    // rescaled.
    scheduledInterval = Interval();
    idleLaunchTimers = glm::max(idleLaunchInitialDelays, 0.f);
}

void OrbitalCivGardenController::LaunchForUnlock() {
    ResetIdleTimers();
    for (int index = 0; index < int(ROCKETS); ++index) {
        // Without this, a rocket with no initial delay would be due again right after the
        // sequence. Delays of {45, 0, 0} become {45, 50, 50}.
        if (idleLaunchTimers[index] <= 0) idleLaunchTimers[index] = scheduledInterval;
    }
    unlockLaunchElapsed = 0;
    nextUnlockRocket = 0;
    AdvanceUnlock(0);
}

void OrbitalCivGardenController::OnFrame() { Advance(FrameTime::Scaled()); }

void OrbitalCivGardenController::Advance(float seconds) {
    AdvanceUnlock(seconds);
    AdvanceIdle(seconds);
}

void OrbitalCivGardenController::AdvanceUnlock(float seconds) {
    if (nextUnlockRocket < ROCKETS) unlockLaunchElapsed += seconds;
    // At a spacing of 1.5 the rockets are due at 0, 1.5 and 3 seconds; a late frame can start
    // several at once. The index moves on even if a rocket cannot start, so a missing one does not
    // hold up the rest.
    while (nextUnlockRocket < ROCKETS && unlockLaunchElapsed >= unlockLaunchSpacing * float(nextUnlockRocket))
        StartLaunch(rockets[nextUnlockRocket++].Get(), LIFTOFF);
}

// When the interval changes, each rocket keeps its part of the wait. Launches that were missed are not made up for.
void OrbitalCivGardenController::AdvanceIdle(float seconds) {
    // A change from 50 to 25 turns 20 seconds left into 10. This comes before the return below, so
    // it also holds while the timers stand still.
    idleLaunchTimers *= Interval() / std::exchange(scheduledInterval, Interval());
    bool isWatched = GardenObject::IsSelectedGardenObject(orbitalCivGardenObject.Get());
    if (nextUnlockRocket < ROCKETS || !idleLaunchingEnabled || isWatched) return;
    for (size_t index = 0; index < ROCKETS; ++index) {
        Animator* rocket = rockets[index].Get();
        float& timer = idleLaunchTimers[int(index)];
        if (!rocket || !rocket->IsActive() || (timer -= seconds) > 0) continue;
        // Keeps the rhythm after an overshoot: at an interval of 50, a timer of -3 becomes 47, and
        // one of -120 becomes 30. A rocket still in flight skips its turn.
        timer = Interval() - std::fmod(-timer, Interval());
        if (!IsRocketInFlight(rocket)) StartLaunch(rocket, AUTOMATIC);
    }
}

static const RegisterPiece spaceport("spaceport", {"garden/spaceport", "model/rocket"}, [](SceneObject& port) {
    AddSized(port, "garden/spaceport");
    OrbitalCivGardenController& launches = port.Add<OrbitalCivGardenController>();
    launches.orbitalCivGardenObject = port.GetInParents<GardenObject>(Inactive::Include);
    // Staggered, so that the second rocket is due first, then the third, then the first.
    launches.idleLaunchInitialDelays = {45, 4, 21};
    for (size_t index = 0; index < launches.ROCKETS; ++index) {
        SceneObject& pad = port.AddChild("pad");
        pad.SetPosition({0.28f * (float(index) - 1), 0.33f, 0});
        SceneObject& ship = pad.AddChild("ship");
        AddSized(ship, "model/rocket", 0.45f);
        ParticleSystem& flame = AddRising(ship, "flame", Color::Hex(0xffa040), 0.03f, true);
        flame.object().SetScale(0.25f);
        flame.speed = {-3, -2};
        flame.lifetime = {0.2f, 0.45f};
        flame.playsAtOnce = true;
        launches.rockets[index] = AddAnimator(pad, "spaceport_rocket");
    }
});

}   // namespace game
