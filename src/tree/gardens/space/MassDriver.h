#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/motion/Curve.h"
#include "engine/render/Shape.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
}

namespace game {

class GardenObject;

// How far a mass has come: the mass speeds up along a curve, leaves the barrel exactly on time, and flies on evenly.
class FlightProfile {
public:
    FlightProfile(const engine::Curve& accelerationCurve, float barrelLength, float barrelDuration,
                  float flightDistance);

    float DistanceAt(float age) const;
    float barrel, end;

private:
    static constexpr size_t Steps = 128;
    static constexpr float Step = 1.f / Steps;
    void Integrate();

    std::array<float, Steps + 1> acceleration{}, velocity{}, position{};
    float duration, scale = 1;
};

// A launcher that throws masses along a rail, with pulses of light beside them: three masses when the launcher is
// switched on, one for each selection, and one now and then while nobody has selected it.
class MassDriverController final : public engine::Component {
public:
    engine::Ref<GardenObject> gardenObject;   // null for the garden object to which the launcher belongs
    // Masses fly along this frame's z axis; null for the descendant "rot".
    engine::Ref<engine::SceneObject> launchFrame;
    std::vector<engine::Ref<engine::SceneObject>> projectiles{3};   // null for the frame's "mass", "mass (1)" and so on
    std::vector<engine::Ref<engine::LineRenderer>> pulseLines;      // empty for all below the frame

    float barrelLength = 828, flightDistance = 1200, barrelDuration = 3;
    // Runs over the time in the barrel, from 0 to 1; without keys, the acceleration is constant.
    engine::Curve accelerationCurve;
    bool scaleMassToZero = false;
    float shotDelay = 0.5f, selectionCooldown = 0.5f;
    engine::Vector2 idleShotInterval{1, 5};
    float pulseTiling = 2.5f;   // how many pulses would fit on the rail

    bool IsFiring() const { return startupRemaining > 0 || ActiveProjectileCount() > 0; }
    int ActiveProjectileCount() const;

    void BeginFiring(bool fireAutomatically);
    bool TryFireSelectedShot();
    void StopAndRestore();
    void Reset();   // looks for the launcher's parts
    void Advance(float seconds);

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    int ShotsFired() const { return shotsFired; }
    void PlayVolley();

private:
    struct MassState {
        engine::Ref<engine::SceneObject> object;
        engine::Vector3 home, homeScale, start;   // `start` is in the frame's space
        bool homeActive = false, owned = false;
        std::optional<FlightProfile> flight{};   // null while the mass rests
        double launchedAt = 0;
        float distance = 0;
    };
    struct LineState {
        engine::Ref<engine::LineRenderer> line;
        std::vector<engine::LinePoint> original;
    };

    bool Initialize();
    void ScheduleIdleShot();
    void Launch(double time);
    void Move(MassState& mass) const;
    void UpdatePulses() const;
    bool IsSelected() const;

    std::vector<MassState> pool;   // empty until the launcher is set up
    std::vector<LineState> lines;
    bool automatic = false, wasSelected = false;
    double elapsed = 0, nextStartup = 0, nextIdle = 0, nextSelection = 0;
    int startupRemaining = 0, shotsFired = 0;
    engine::ScopedConnection selections;
};

}   // namespace game
