#include "tree/gardens/space/Skyhook.h"

#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "presentation/effects/FrameTime.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/views/EarthController.h"
#include "tree/views/ShowMars.h"

using namespace engine;

namespace game {

namespace {

constexpr float TETHER_TURNS = 4;   // how often the tether turns in one orbit

float HeadingOf(const Vector3& way) { return glm::degrees(std::atan2(way.y, way.x)); }

}   // namespace

Quaternion UprightForTheCamera() {
    return LookRotation(Z_AXIS, GameController::camHandler ? GameController::camHandler->upVector : Y_AXIS);
}

// -- The tether

float SkyhookAnimation::OrbitRadius() const {
    return std::max(orbitRadius, earthRadius + glm::length(Vector2(tipOffset)) * modelScale + 0.1f);
}

float SkyhookAnimation::HubAngle(float t) const { return orbitBearing + 150 + 360 * t / CycleDuration(); }

Vector3 SkyhookAnimation::HubPosition(float t) const { return AboutAxis(Z_AXIS, HubAngle(t)) * X_AXIS * OrbitRadius(); }

// The tether points straight down when it catches the ship.
float SkyhookAnimation::TetherAngle(float t) const {
    return (t - CatchTime()) * TETHER_TURNS * 360 / CycleDuration() + HubAngle(CatchTime()) + 180 -
           HeadingOf(tipOffset);
}

Vector3 SkyhookAnimation::TetherArm(float t) const {
    return AboutAxis(Z_AXIS, TetherAngle(t)) * (tipOffset * modelScale);
}

Vector3 SkyhookAnimation::TipVelocity(float t) const {
    Vector3 lever = HubPosition(t) + TETHER_TURNS * TetherArm(t);
    return Vector3(-lever.y, lever.x, 0) * glm::radians(360.f) / CycleDuration();
}

void SkyhookAnimation::AimOrbitTowardMars() {
    orbitBearing = 0;
    Vector3 goal = glm::inverse(animationPlane->WorldMatrix()) * Vector4(Vector3(mars->Extent()), 1);
    orbitBearing = HeadingOf(goal) - HeadingOf(TipVelocity(ReleaseTime()));
}

// -- The ship

// The ship leaves the ground on a curve, and meets the tether's tip in the direction in which the tip moves.
SkyhookAnimation::Motion SkyhookAnimation::Ascent() const {
    Vector3 tip = TipPosition(CatchTime()), ground = DirectionOf(tip) * earthRadius;
    Vector3 bend = tip - DirectionOf(TipVelocity(CatchTime())) * glm::distance(tip, ground) * 0.5f;
    float way = elapsed / CatchTime();
    return {glm::mix(glm::mix(ground, bend, way), glm::mix(bend, tip, way), way),
            glm::mix(bend - ground, tip - bend, way)};
}

// The ship coasts, and then bends towards a point just behind Mars.
SkyhookAnimation::Motion SkyhookAnimation::MarsFlight(float progress, const Vector3& eye) const {
    Vector3 middle(mars->Extent()), goal = middle + DirectionOf(middle - eye) * 1.3f * mars->Extent().w;
    const auto& [start, velocity] = *release;
    float length = launchDuration - ReleaseTime(), flown = std::clamp(progress, 0.f, 1.f) * length;
    float coast = std::min(releaseCoastDuration, length / 2), steering = length - coast;
    Vector3 correction = goal - (start + velocity * length);
    float part = std::clamp((flown - coast) / steering, 0.f, 1.f);
    float lead = 0.9f * part * part * part * (4 - 3 * part) * (1 - part), bent = part + lead;
    float haste = 1 + 0.9f * part * part * (12 - 28 * part + 15 * part * part);
    return {start + velocity * (flown + steering * lead) + correction * (2 - bent) * bent * bent * bent,
            (velocity + correction * 2.f * bent * bent * (3 - 2 * bent) / steering) * haste};
}

SkyhookAnimation::Motion SkyhookAnimation::Flight(const Vector3& eye) {
    const Matrix& plane = animationPlane->WorldMatrix();
    if (!release)
        release =
            Motion{plane * Vector4(TipPosition(ReleaseTime()), 1), plane * Vector4(TipVelocity(ReleaseTime()), 0)};
    Motion inWorld = MarsFlight((elapsed - ReleaseTime()) / (launchDuration - ReleaseTime()), eye);
    Matrix toPlane = glm::inverse(plane);
    return {toPlane * Vector4(inWorld.position, 1), toPlane * Vector4(inWorld.direction, 0)};
}

void SkyhookAnimation::ShowShip(const Vector3& eye) {
    bool isLaunching = elapsed < launchDuration;
    if (isLaunching && !ship->IsActive()) shipSpawnTime = elapsed;
    ship->SetActive(isLaunching);
    if (shipTrail) shipTrail->isEmitting = isLaunching && elapsed >= ReleaseTime();
    if (!isLaunching) return;
    float growing = std::max(std::min(spawnGrowDuration, CatchTime()), 0.01f);
    ship->SetScale(shipScale * modelScale * std::max(glm::smoothstep(0.f, growing, elapsed - shipSpawnTime), 1e-4f));
    Vector3 arm = TetherArm(elapsed);
    Motion motion = elapsed < CatchTime()     ? Ascent()
                    : elapsed < ReleaseTime() ? Motion{TipPosition(elapsed), {-arm.y, arm.x, 0}}
                                              : Flight(eye);
    float pitch = glm::degrees(std::atan2(motion.direction.z, glm::length(Vector2(motion.direction))));
    ship->SetPosition(motion.position);
    if (shipTrail) shipTrail->object().SetPosition(motion.position);
    ship->SetRotation(AboutAxis(Z_AXIS, HeadingOf(motion.direction)) * AboutAxis(Y_AXIS, -pitch));
}

// -- The cycle

void SkyhookAnimation::OnCreate() {
    instance = this;
    if (ship) shipScale = ship->Scale();
    if (hook) hookScale = hook->Scale();
    if (hook && tetherTip)
        tipOffset = Vector3(glm::inverse(hook->WorldMatrix()) * Vector4(tetherTip->WorldPosition(), 1)) * hookScale;
    if (shipTrail) trailWidth = shipTrail->width;
}

void SkyhookAnimation::OnEnable() {
    elapsed = shipSpawnTime = 0;
    if (ship) ship->SetActive(false);
    release.reset();
    ClearTrail();
    Show();
}

void SkyhookAnimation::OnAfterFrame() {
    elapsed += FrameTime::Real();
    if (elapsed >= CycleDuration()) {
        elapsed = std::fmod(elapsed, CycleDuration());
        release.reset();
        ClearTrail();
    }
    Show();
}

void SkyhookAnimation::ClearTrail() const {
    if (!shipTrail) return;
    shipTrail->isEmitting = false;
    shipTrail->Clear();
}

void SkyhookAnimation::Show() {
    const Camera* camera = Camera::Main();
    if (!animationPlane || !hook || !ship || !tetherTip || !mars || !camera) return;
    animationPlane->SetWorldRotation(UprightForTheCamera() * Euler({planeTilt, 0}));
    AimOrbitTowardMars();
    hook->SetScale(hookScale * modelScale);
    hook->SetPosition(HubPosition(elapsed));
    hook->SetRotation(AboutAxis(Z_AXIS, TetherAngle(elapsed)));
    if (shipTrail) shipTrail->width = trailWidth * modelScale;
    ShowShip(camera->object().WorldPosition());
}

// Lengths are in the world's own units, around the middle of the planet. The ship flies along its x axis.
static const RegisterPiece skyhook("skyhook", {"garden/skyhook", "model/rocket"}, [](SceneObject& orbit) {
    constexpr float TETHER = 3.2f;
    SkyhookAnimation& story = orbit.Add<SkyhookAnimation>();
    story.animationPlane = orbit.AddChild("plane");
    story.hook = story.animationPlane->AddChild("hook");
    AddSized(*story.hook, "garden/skyhook", TETHER * 1.4f);
    AddTouchBox(*story.hook, Vector3(2.5f));
    story.tetherTip = story.hook->AddChild("tip");
    story.tetherTip->SetPosition({0, TETHER, 0});
    story.ship = story.animationPlane->AddChild("ship");
    AddSized(*story.ship, "model/rocket", 1.5f, {-0.9f, 0, 0}).SetRotation(Euler({0, 0, -90}));
    story.shipTrail = story.animationPlane->AddChild("trail").Add<TrailRenderer>();
    story.shipTrail->width = 0.3f;
    story.shipTrail->color = {{0, Color::Hex(0x9ae8ff)}, {1, Color::Hex(0x9ae8ff, 0)}};
    story.mars = ShowMars::Ball();
    story.modelScale = 1;
    story.earthRadius = EarthController::RADIUS;
    story.orbitRadius = 14.5f;
});

}   // namespace game
