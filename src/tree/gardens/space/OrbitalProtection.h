#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
class ParticleSystem;
}   // namespace engine

namespace game {

// A swarm of debris around the planet, and a satellite that burns it away, one piece after the other. Lengths are in
// the space of the swarm, whose middle is the planet's. The animation goes on while the game stands still.
class OrbitalProtectionAnimation final : public engine::Component {
public:
    static constexpr int MOST_DOTS = 297;

    engine::Ref<engine::ParticleSystem> debris, hitFlare;
    engine::Ref<engine::SceneObject> animationPlane;   // the plane in whose x and y the satellite's orbit lies
    engine::Ref<engine::SceneObject> satellite, laserOrigin;
    engine::Ref<engine::SceneObject> skyhook;   // while the skyhook is shown, the satellite keeps opposite it
    engine::Ref<engine::LineRenderer> laser;

    int particleCount = 220;
    float earthRadius = 1.3f, earthClearance = 0.1f;
    engine::Vector2 swarmRadius{1.5f, 1.9f}, orbitDegreesPerSecond{6, 16};
    float dotSize = 0.035f, hitFlareSize = 0.25f;
    engine::Color tealColor{0.15f, 1, 0.8f, 1}, hitColor{1, 0.3f, 0.015f, 1};
    float orbitRadius = 2.25f, orbitSeconds = 17.5f, aimDegreesPerSecond = 180;
    engine::Vector2 shotDelay{0.1f, 5}, shotDuration{0.5f, 2};   // in seconds

    // The place of the dot that the laser burns; null between two shots.
    std::optional<engine::Vector3> Burning() const;
    bool ClearsEarth(const engine::Vector3& from, const engine::Vector3& to) const;
    bool VisibleFromCamera(const engine::Vector3& point) const;

    void OnEnable() override;
    void OnAfterFrame() override;
    void OnDisable() override;

private:
    struct Orbit {
        engine::Vector3 u, v;   // span the plane of the orbit
        float radius, phase, speed, size;
        engine::Color color;
        double bornAt;
        std::optional<double> hitAt{};
        float burnSeconds = 0;
    };

    Orbit SeedOrbit(bool fadeIn) const;
    void UpdateAnimation(float seconds);
    void MoveSatellite();
    void MoveDots();
    void Aim(float seconds);
    void Fire();
    void EndShot();
    void ShowShot();
    std::optional<size_t> FindTarget() const;
    engine::Quaternion AimRotation(const engine::Vector3& point) const;
    engine::Vector3 DotAt(size_t index) const;
    engine::Vector3 InSwarm(const engine::Vector3& inWorld) const;
    engine::Vector3 InWorld(const engine::Vector3& inSwarm) const;

    std::vector<Orbit> orbits;
    double elapsed = 0, nextShot = 0, shotEnds = 0;
    std::optional<size_t> target;
    bool firing = false;
    engine::Quaternion muzzleRotation{1, 0, 0, 0};   // the turn of the muzzle, relative to the satellite
    engine::Matrix toSwarm{1};
};

}   // namespace game
