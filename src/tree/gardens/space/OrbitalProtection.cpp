/*
 * Draws dots on circular orbits around a planet and lets a satellite burn them one by one with a
 * laser. OnEnable seeds the orbits; each later frame moves the satellite and the dots, picks a
 * target if there is none, turns towards it, and fires once the wait is over and the aim is good.
 * `target` indexes both the orbits and the particles, so the two lists must keep the same order.
 * `firing` implies a target, as EndShot clears both. Empty orbits mean that the animation is off.
 */
#include "tree/gardens/space/OrbitalProtection.h"

#include "engine/base/RandomBetween.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/gardens/space/Skyhook.h"
#include "tree/views/EarthController.h"

using namespace engine;

namespace game {

namespace {

constexpr float FULL_TURN = 6.2831853f, HIT_SWELLS = 1.8f;

float RandomTime(Vector2 range) {
    // The floor keeps burn times above zero, because they are divided by later.
    return std::max(RandomBetween(std::min(range.x, range.y), std::max(range.x, range.y)), 0.01f);
}
float Clamp01(double value) { return float(std::clamp(value, 0.0, 1.0)); }

float DegreesBetween(const Quaternion& a, const Quaternion& b) {
    Quaternion turn = glm::inverse(a) * b;
    // A quaternion and its negative are the same turn. The absolute value picks the shorter way,
    // so the result lies between 0 and 180.
    return glm::degrees(2 * std::atan2(glm::length(Vector3(turn.x, turn.y, turn.z)), std::abs(turn.w)));
}

}   // namespace

Vector3 OrbitalProtectionAnimation::InSwarm(const Vector3& inWorld) const { return toSwarm * Vector4(inWorld, 1); }

Vector3 OrbitalProtectionAnimation::InWorld(const Vector3& inSwarm) const {
    return debris->object().WorldMatrix() * Vector4(inSwarm, 1);
}

Vector3 OrbitalProtectionAnimation::DotAt(size_t index) const { return debris->Particles()[index].position; }

std::optional<Vector3> OrbitalProtectionAnimation::Burning() const {
    return firing ? std::optional(DotAt(*target)) : std::nullopt;
}

void OrbitalProtectionAnimation::OnEnable() {
    // If one of these is missing, no orbits are seeded and OnAfterFrame has nothing to do. The
    // flare and the skyhook are optional.
    if (!debris || !animationPlane || !satellite || !laserOrigin || !laser) return;
    elapsed = 0;
    muzzleRotation = glm::inverse(satellite->WorldRotation()) * laserOrigin->WorldRotation();
    EndShot();
    orbits.clear();
    for (int left = std::clamp(particleCount, 1, MOST_DOTS); left > 0; --left) orbits.push_back(SeedOrbit(false));
    MoveSatellite();
    satellite->SetWorldRotation(AimRotation(debris->object().WorldPosition()));
    UpdateAnimation(0);
}

void OrbitalProtectionAnimation::OnAfterFrame() {
    if (orbits.empty()) return;
    elapsed += FrameTime::Real();
    UpdateAnimation(FrameTime::Real());
}

void OrbitalProtectionAnimation::OnDisable() {
    // Without orbits the animation was not running and its parts may be null, so they must not be
    // touched.
    if (std::exchange(orbits, {}).empty()) return;
    EndShot();
    ShowShot();
    debris->Clear();
}

OrbitalProtectionAnimation::Orbit OrbitalProtectionAnimation::SeedOrbit(bool fadeIn) const {
    Vector3 normal = DirectionOf(RandomInBall()), u = glm::cross(normal, Y_AXIS);
    // A normal close to the y axis gives a cross product near zero, so the x axis steps in.
    // Together with the normal, u then gives a v that is perpendicular to both.
    u = DirectionOf(glm::dot(u, u) < 0.001f ? glm::cross(normal, X_AXIS) : u);
    float lowest = std::max(earthRadius + 0.05f, std::min(swarmRadius.x, swarmRadius.y));
    // Dots seeded at time zero without fading in were born a second earlier. MoveDots divides that
    // by 0.4 and clamps it to 1, so they are opaque at once.
    return {.u = u,
            .v = glm::cross(normal, u),
            .radius = RandomBetween(lowest, std::max({lowest, swarmRadius.x, swarmRadius.y})),
            .phase = RandomBetween(0, FULL_TURN),
            .speed = glm::radians(RandomBetween(orbitDegreesPerSecond.x, orbitDegreesPerSecond.y)) *
                     (engine::random().Chance(0.5) ? -1.f : 1.f),
            .size = dotSize * RandomBetween(0.75f, 1.25f),
            .color = Mix(WHITE, tealColor, RandomBetween(0, 1)),
            .bornAt = fadeIn ? elapsed : -1};
}

void OrbitalProtectionAnimation::UpdateAnimation(float seconds) {
    // The order counts: the matrix serves the tests below, the dots must have moved before a
    // target is sought among them, and the laser is drawn last, between the final places.
    toSwarm = glm::inverse(debris->object().WorldMatrix());
    MoveSatellite();
    MoveDots();
    if (firing && elapsed >= shotEnds) EndShot();
    if (!target) target = FindTarget();
    Aim(seconds);
    ShowShot();
}

void OrbitalProtectionAnimation::MoveSatellite() {
    animationPlane->SetWorldRotation(UprightForTheCamera());
    if (!skyhook && SkyhookAnimation::instance) skyhook = SkyhookAnimation::instance->hook;
    if (skyhook && skyhook->IsActiveInScene()) {
        Vector4 hook = glm::inverse(animationPlane->WorldMatrix()) * Vector4(skyhook->WorldPosition(), 1);
        // Mirrored through the middle of the plane: a hook at (3, 4) puts the satellite at (-3,
        // -4).
        return satellite->SetPosition({-hook.x, -hook.y, 0});
    }
    float angle = FULL_TURN * float(std::fmod(elapsed / std::max(orbitSeconds, 0.1f), 1));
    satellite->SetPosition(Vector3(std::cos(angle), std::sin(angle), 0) * orbitRadius);
}

// A dot that was hit burns out, and comes back elsewhere two seconds later.
void OrbitalProtectionAnimation::MoveDots() {
    std::vector<Particle>& dots = debris->Particles();
    dots.resize(orbits.size());
    for (size_t index = 0; index < orbits.size(); ++index) {
        Orbit& orbit = orbits[index];
        if (orbit.hitAt && elapsed - *orbit.hitAt > orbit.burnSeconds + 2) orbit = SeedOrbit(true);
        auto angle = float(std::fmod(orbit.phase + orbit.speed * (elapsed - orbit.bornAt), FULL_TURN));
        Particle& dot =
            dots[index] = {.position = orbit.radius * (orbit.u * std::cos(angle) + orbit.v * std::sin(angle)),
                           .color = orbit.color.WithAlpha(Clamp01((elapsed - orbit.bornAt) / 0.4)),
                           .size = orbit.size,
                           .lifetime = 1000};
        if (!orbit.hitAt) continue;
        // The factor stays 1 for the first 30% of the burn, and is 0 from its end until the dot is
        // seeded anew.
        dot.color = hitColor.Faded(1 - glm::smoothstep(0.3f, 1.f, float(elapsed - *orbit.hitAt) / orbit.burnSeconds));
        dot.size *= HIT_SWELLS;
    }
}

bool OrbitalProtectionAnimation::ClearsEarth(const Vector3& from, const Vector3& to) const {
    Vector3 way = to - from, nearest = from + way * Clamp01(-glm::dot(way, from) / std::max(glm::dot(way, way), 1e-4f));
    return glm::length(nearest) > earthRadius + earthClearance;
}

bool OrbitalProtectionAnimation::VisibleFromCamera(const Vector3& point) const {
    const Camera* camera = Camera::Main();
    return ClearsEarth(camera ? InSwarm(camera->object().WorldPosition()) : Vector3(0, 0, -100), point);
}

std::optional<size_t> OrbitalProtectionAnimation::FindTarget() const {
    Vector3 from = InSwarm(satellite->WorldPosition());
    std::optional<size_t> nearest;
    for (size_t index = 0; index < orbits.size(); ++index) {
        bool isNearer = !nearest || glm::distance(from, DotAt(index)) < glm::distance(from, DotAt(*nearest));
        // The planet must hide the dot neither from the satellite nor from the camera. Comparing
        // distances first spares farther dots these tests.
        if (isNearer && !orbits[index].hitAt && ClearsEarth(from, DotAt(index)) && VisibleFromCamera(DotAt(index)))
            nearest = index;
    }
    return nearest;
}

// How the satellite has to turn for its muzzle to point at the given place.
Quaternion OrbitalProtectionAnimation::AimRotation(const Vector3& point) const {
    Vector3 way = point - satellite->WorldPosition();
    // The up vector lies in the animation plane, which fixes the roll. The muzzle's own turn is
    // taken off, because the satellite's rotation times that turn has to give the wanted
    // direction.
    return LookRotation(way, glm::cross(animationPlane->WorldRotation() * Z_AXIS, way)) * glm::inverse(muzzleRotation);
}

// The turn is spread over the wait for the shot.
void OrbitalProtectionAnimation::Aim(float seconds) {
    Quaternion wanted = AimRotation(InWorld(target ? DotAt(*target) : Vector3(0)));
    float left = DegreesBetween(satellite->WorldRotation(), wanted), speed = aimDegreesPerSecond;
    // With 90 degrees left and 3 seconds to go, it turns at 30 degrees a second. Taking at least
    // the frame's length as divisor spreads the turn over no less than one frame when the shot is
    // almost due.
    if (target && elapsed < nextShot) speed = std::min(speed, left / std::max(seconds, float(nextShot - elapsed)));
    // While firing, the satellite follows the moving dot without a speed limit.
    float step = firing ? left : std::min(left, speed * seconds);
    constexpr float AS_GOOD_AS_AIMED = 0.1f;
    bool isReady = target && !firing && elapsed >= nextShot && left - step < AS_GOOD_AS_AIMED;
    if (isReady) step = left;
    // With nothing left to turn, the wanted rotation is taken directly, which avoids dividing zero
    // by zero.
    satellite->SetWorldRotation(step < left ? glm::slerp(satellite->WorldRotation(), wanted, step / left) : wanted);
    if (!target) return;
    // Tested from the muzzle after the turn and before Fire, so a blocked shot does not start. A
    // dot already hit burns on when the laser is cut short.
    if (!ClearsEarth(InSwarm(laserOrigin->WorldPosition()), DotAt(*target)) || !VisibleFromCamera(DotAt(*target)))
        return EndShot();
    if (isReady) Fire();
}

void OrbitalProtectionAnimation::Fire() {
    Orbit& orbit = orbits[*target];
    firing = true;
    orbit.hitAt = elapsed;
    orbit.burnSeconds = RandomTime(shotDuration);
    shotEnds = elapsed + orbit.burnSeconds;
    // MoveDots has already run in this update, so the look of the hit is set here, or it would
    // show a frame late.
    debris->Particles()[*target].color = hitColor;
    debris->Particles()[*target].size = orbit.size * HIT_SWELLS;
}

// Also gives up a target before the shot, and draws the first wait in OnEnable. Each call starts a
// new wait from this moment.
void OrbitalProtectionAnimation::EndShot() {
    firing = false;
    target.reset();
    nextShot = elapsed + RandomTime(shotDelay);
}

void OrbitalProtectionAnimation::ShowShot() {
    laser->SetEnabled(firing);
    if (hitFlare) hitFlare->Clear();
    if (!firing) return;
    Matrix toLaser = glm::inverse(laser->object().WorldMatrix());
    laser->SetPoint(0, toLaser * Vector4(laserOrigin->WorldPosition(), 1));
    laser->SetPoint(1, toLaser * Vector4(InWorld(DotAt(*target)), 1));
    // The beam fades over its last 0.2 seconds: with 0.1 left, its alpha is 0.5.
    Color red{1, 0, 0, Clamp01((shotEnds - elapsed) / 0.2)};
    laser->SetColors(red, red);
    if (!hitFlare) return;

    const Orbit& orbit = orbits[*target];
    auto since = float(elapsed - *orbit.hitAt);
    float burnt = Clamp01(since / orbit.burnSeconds), size = hitFlareSize * (1 + 0.1f * std::sin(24 * since));
    // The flare comes up within 0.06 seconds and dies down over the last 40% of the burn.
    float intensity = Clamp01(since / 0.06f) * (1 - glm::smoothstep(0.6f, 1.f, burnt));
    Vector3 place = glm::inverse(hitFlare->object().WorldMatrix()) * Vector4(InWorld(DotAt(*target)), 1);
    hitFlare->Particles().push_back(
        {.position = place, .color = hitColor.Faded(intensity), .size = size * (1 + 0.4f * burnt)});
    hitFlare->Particles().push_back({.position = place, .color = {1, 0.8f, 0.35f, intensity}, .size = size * 0.28f});
}

static ParticleSystem& AddPlacedByHand(SceneObject& parent, const char* name) {
    return parent.AddChild(name).Add<ParticleSystem>([](ParticleSystem& system) {
        system.playsAtOnce = system.isInWorld = false;
        // Time stands still in these systems, since the animation writes their particles itself.
        system.timeScale = 0;
        system.softness = 0.5f;
    });
}

// Lengths are in the world's own units, around the middle of the planet.
static const RegisterPiece orbitalProtection("orbital_protection", {"model/k_orbitalProtectionTree"},
                                             [](SceneObject& orbit) {
                                                 OrbitalProtectionAnimation& swarm =
                                                     orbit.Add<OrbitalProtectionAnimation>();
                                                 swarm.debris = AddPlacedByHand(orbit, "debris");
                                                 swarm.hitFlare = AddPlacedByHand(orbit, "flare");
                                                 swarm.animationPlane = orbit.AddChild("plane");
                                                 swarm.satellite = swarm.animationPlane->AddChild("satellite");
                                                 AddSized(*swarm.satellite, "model/k_orbitalProtectionTree", 3.4f,
                                                          {0, -1.15f, 0});
                                                 AddTouchBox(*swarm.satellite, Vector3(2.5f));
                                                 swarm.laserOrigin = swarm.satellite->AddChild("muzzle");
                                                 swarm.laserOrigin->SetPosition({0, 0, 0.9f});
                                                 swarm.laser = orbit.AddChild("laser").Add<LineRenderer>();
                                                 // ShowShot sets points 0 and 1, so both must exist
                                                 // beforehand.
                                                 swarm.laser->SetPoints({{.width = 0.14f}, {.width = 0.1f}});
                                                 swarm.laser->SetLook({.light = 2});
                                                 swarm.earthRadius = EarthController::RADIUS;
                                                 swarm.swarmRadius = {10.8f, 12.6f};
                                                 swarm.dotSize = 0.24f;
                                                 swarm.hitFlareSize = 1.7f;
                                                 swarm.orbitRadius = 14.5f;
                                             });

}   // namespace game
