#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
class TrailRenderer;
}   // namespace engine

namespace game {

// The rotation of the plane in which satellites and tethers circle the planet: it faces along z, and its up is the
// camera's.
engine::Quaternion UprightForTheCamera();

// A tether turns as it orbits the planet, catches a ship that rises from it, and throws the ship to Mars. All motion
// follows from the time within the cycle, in the x and y of a plane. The animation goes on while the game stands still.
class SkyhookAnimation final : public engine::Component {
public:
    inline static engine::Ref<SkyhookAnimation> instance;

    engine::Ref<engine::SceneObject> animationPlane, hook, tetherTip, ship;
    engine::Ref<engine::TrailRenderer> shipTrail;   // beside the ship: it still fades when the ship has arrived
    engine::Ref<engine::Renderer> mars;

    float modelScale = 0.5f;
    engine::Vector2 planeTilt{15, -15};   // in degrees
    float earthRadius = 1, orbitRadius = 1.9f;
    float spawnGrowDuration = 0.6f, launchDuration = 7.5f, releaseCoastDuration = 0.4f, repeatDelay = 10;

    float CycleDuration() const { return launchDuration + repeatDelay; }
    float CatchTime() const { return launchDuration * 4 / 15; }
    float ReleaseTime() const { return launchDuration * 2 / 3; }
    float OrbitRadius() const;   // wide enough for the tether to miss the planet

    void OnCreate() override;
    void OnEnable() override;
    void OnAfterFrame() override;
    void OnDisable() override { ClearTrail(); }

private:
    struct Motion {
        engine::Vector3 position, direction;
    };

    float HubAngle(float t) const;
    engine::Vector3 HubPosition(float t) const;
    float TetherAngle(float t) const;
    engine::Vector3 TetherArm(float t) const;
    engine::Vector3 TipPosition(float t) const { return HubPosition(t) + TetherArm(t); }
    engine::Vector3 TipVelocity(float t) const;
    void AimOrbitTowardMars();

    void Show();
    void ShowShip(const engine::Vector3& eye);
    Motion Ascent() const;
    Motion Flight(const engine::Vector3& eye);
    Motion MarsFlight(float progress, const engine::Vector3& eye) const;   // in the world
    void ClearTrail() const;

    engine::Vector3 shipScale{1}, hookScale{1}, tipOffset{0};
    float trailWidth = 0, elapsed = 0, shipSpawnTime = 0, orbitBearing = 0;
    std::optional<Motion> release;   // in the world, with its velocity
};

}   // namespace game
