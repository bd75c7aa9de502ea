/*
 * Throws masses out of a barrel and lights the rails beside it. Each launch builds a
 * FlightProfile, which turns the acceleration curve into distance by age; Advance then moves the
 * flying masses, fires what is due and redraws the rails. Initialize must have filled the pool
 * before anything can fly. It notes how masses and rails looked at rest, and StopAndRestore puts
 * that back and empties the pool. Launch times are read on one clock, `elapsed`, which BeginFiring
 * sets to zero.
 */
#include "tree/gardens/space/MassDriver.h"

#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

// -- The flight

FlightProfile::FlightProfile(const Curve& accelerationCurve, float barrelLength, float barrelDuration,
                             float flightDistance)
    : barrel(std::max(barrelLength, 0.01f)),
      end(barrel + std::max(flightDistance, 0.f)),
      duration(std::max(barrelDuration, 0.01f)) {
    // The time in the barrel is cut into 128 steps. Negative values count as zero, so a mass
    // cannot move backwards.
    for (size_t i = 0; i <= Steps; ++i)
        acceleration[i] = accelerationCurve.Keys().empty() ? 1 : std::max(accelerationCurve.At(float(i) * Step), 0.f);
    Integrate();
    // A curve that is zero throughout would move nothing, and the scale below would divide by
    // zero. Constant acceleration takes its place.
    if (position[Steps] < 1e-6f) {
        acceleration.fill(1);
        Integrate();
    }
    scale = barrel / position[Steps];
}

// Adds up the way of the mass. The sum is exact for an acceleration that changes evenly within each step.
void FlightProfile::Integrate() {
    for (size_t i = 0; i < Steps; ++i) {
        float now = acceleration[i], change = acceleration[i + 1] - now;
        position[i + 1] = position[i] + velocity[i] * Step + (now / 2 + change / 6) * Step * Step;
        velocity[i + 1] = velocity[i] + (now + change / 2) * Step;
    }
}

float FlightProfile::DistanceAt(float age) const {
    // Velocity is measured per barrel time, hence the division by the duration. Constant
    // acceleration sums up to a way of 0.5, so a barrel of 828 has a scale of 1656, and after 3
    // seconds the mass leaves at 1656 / 3 = 552 units a second.
    if (age >= duration) return std::min(end, barrel + (age - duration) * scale * velocity[Steps] / duration);
    float part = std::max(age / duration, 0.f);
    size_t i = std::min(size_t(part * Steps), Steps - 1);
    // Repeats the sum of Integrate for a part of a step, so the distance does not jump between
    // samples.
    float rest = part - float(i) * Step, jerk = (acceleration[i + 1] - acceleration[i]) * Steps;
    return scale * (position[i] + rest * (velocity[i] + rest * (acceleration[i] / 2 + rest * jerk / 6)));
}

// -- Switching on and off

void MassDriverController::Reset() {
    if (!gardenObject) gardenObject = object().GetInParents<GardenObject>(Inactive::Include);
    if (!launchFrame) launchFrame = object().FindDescendant("rot");
    if (!launchFrame) return;
    if (projectiles.empty()) projectiles.resize(3);
    for (size_t i = 0; i < projectiles.size(); ++i) {
        if (!projectiles[i]) projectiles[i] = launchFrame->FindChild(i == 0 ? "mass" : fmt::format("mass ({})", i));
    }
    if (!pulseLines.empty()) return;
    for (LineRenderer* line : launchFrame->GetAllInChildren<LineRenderer>(Inactive::Include))
        pulseLines.emplace_back(line);
}

// Returns false while the frame or a mass is missing; a later call tries again. On success the
// masses are hidden until Launch shows them. Their state is noted first, since StopAndRestore
// needs it.
bool MassDriverController::Initialize() {
    if (!pool.empty()) return true;
    Reset();
    if (!launchFrame || std::ranges::count(projectiles, Ref<SceneObject>()) > 0) return false;
    for (const Ref<SceneObject>& mass : projectiles) {
        bool isInFrame = mass->Parent() == launchFrame.Get();
        Vector3 start = isInFrame
                            ? mass->Position()
                            : Vector3(glm::inverse(launchFrame->WorldMatrix()) * Vector4(mass->WorldPosition(), 1));
        pool.push_back({mass, mass->Position(), mass->Scale(), start, mass->IsActive()});
        mass->SetActive(false);
    }
    for (const Ref<LineRenderer>& line : pulseLines) {
        if (line) lines.push_back({line, {line->Points().begin(), line->Points().end()}});
    }
    return true;
}

void MassDriverController::OnEnable() {
    Reset();
    if (gardenObject) selections = gardenObject->OnSelectedListeners.Connect([this] { TryFireSelectedShot(); });
    BeginFiring(true);
}

void MassDriverController::OnDisable() {
    selections.Disconnect();
    StopAndRestore();
}

void MassDriverController::StopAndRestore() {
    startupRemaining = 0;
    automatic = false;
    // Emptying the pool makes the next Initialize take a new snapshot. Copies made by Launch are
    // destroyed; the original masses get back their place, scale and visibility.
    for (const MassState& mass : std::exchange(pool, {})) {
        if (!mass.object) continue;
        mass.object->SetPosition(mass.home);
        mass.object->SetScale(mass.homeScale);
        mass.object->SetActive(mass.homeActive);
        if (mass.owned) mass.object->Destroy();
    }
    for (const LineState& rail : std::exchange(lines, {})) {
        if (rail.line) rail.line->SetPoints(rail.original);
    }
}

// -- Shots

bool MassDriverController::IsSelected() const { return GardenObject::IsSelectedGardenObject(gardenObject.Get()); }

int MassDriverController::ActiveProjectileCount() const {
    return int(std::ranges::count_if(pool, [](const MassState& mass) { return mass.flight.has_value(); }));
}

void MassDriverController::BeginFiring(bool fireAutomatically) {
    constexpr int VOLLEY = 3;
    if (!Initialize()) return;
    elapsed = nextStartup = nextSelection = 0;
    automatic = fireAutomatically;
    shotsFired = 0;
    // An automatic launcher without a garden object skips the opening volley and goes straight to
    // idle shots.
    startupRemaining = automatic && !gardenObject ? 0 : VOLLEY;
    wasSelected = IsSelected();
    ScheduleIdleShot();
    // The first shot is due at time zero, so it leaves within this call. With a delay of 0.5, the
    // others follow at 0.5 and 1 second.
    Advance(0);
}

void MassDriverController::PlayVolley() {
    if (!IsActive() || IsFiring()) return;
    StopAndRestore();
    BeginFiring(false);
}

// Selections are answered again once the cooldown is over, even in the middle of a volley. A shot
// also starts the idle wait anew.
bool MassDriverController::TryFireSelectedShot() {
    if (!IsActive() || !Initialize() || !gardenObject || elapsed < nextSelection) return false;
    Launch(elapsed);
    nextSelection = elapsed + std::max(selectionCooldown, 0.f);
    ScheduleIdleShot();
    UpdatePulses();
    return true;
}

void MassDriverController::ScheduleIdleShot() {
    float least = std::max(std::min(idleShotInterval.x, idleShotInterval.y), 0.01f);
    nextIdle = elapsed +
               engine::random().Range(double(least), double(std::max({idleShotInterval.x, idleShotInterval.y, least})));
}

void MassDriverController::OnFrame() { Advance(FrameTime::Scaled()); }

// A late frame fires the shots that it has missed at their own times.
void MassDriverController::Advance(float seconds) {
    if (pool.empty()) return;
    elapsed += std::max(seconds, 0.f);
    // Moving comes first, so that masses which have just arrived are free for the launches below.
    for (MassState& mass : pool) Move(mass);
    // If a frame takes the clock from 0.4 to 1.2, the shots due at 0.5 and 1 both leave here, at
    // ages of 0.7 and 0.2 seconds.
    for (; startupRemaining > 0 && elapsed >= nextStartup; nextStartup += std::max(shotDelay, 0.f)) {
        Launch(nextStartup);
        if (--startupRemaining == 0) ScheduleIdleShot();
    }
    bool isSelected = IsSelected();
    // Selecting or deselecting starts the idle wait anew, so a shot that fell due meanwhile does
    // not go off at once.
    if (std::exchange(wasSelected, isSelected) != isSelected) ScheduleIdleShot();
    if (automatic && !isSelected && startupRemaining == 0 && elapsed >= nextIdle) {
        Launch(elapsed);
        ScheduleIdleShot();
    }
    UpdatePulses();
}

void MassDriverController::Launch(double time) {
    auto mass = std::ranges::find_if(pool, [](const MassState& idle) { return idle.object && !idle.flight; });
    if (mass == pool.end()) {
        // When no mass is idle, the pool grows by a copy of the first one. It is marked as owned
        // so that StopAndRestore destroys it.
        MassState extra = pool.front();
        if (!extra.object) return;
        extra.object = extra.object->CopyLook(extra.object->Parent());
        extra.object->name = "mass (pooled)";
        extra.owned = true;
        extra.homeActive = false;
        mass = pool.insert(pool.end(), extra);
    }
    mass->flight.emplace(accelerationCurve, barrelLength, barrelDuration, flightDistance);
    mass->launchedAt = time;
    mass->object->SetActive(true);
    ++shotsFired;
    Move(*mass);
}

void MassDriverController::Move(MassState& mass) const {
    if (!mass.object || !launchFrame) mass.flight.reset();
    if (!mass.flight) return;
    const FlightProfile& flight = *mass.flight;
    mass.distance = flight.DistanceAt(float(elapsed - mass.launchedAt));
    Vector3 place = mass.start + Z_AXIS * mass.distance;
    if (mass.object->Parent() == launchFrame.Get()) mass.object->SetPosition(place);
    else mass.object->SetWorldPosition(launchFrame->WorldMatrix() * Vector4(place, 1));
    // Runs from 0 at the muzzle to 1 at the end. With 1200 units of flight, a mass 300 past the
    // muzzle is at 0.25, and shrinks to 0.75 of its size if scaleMassToZero is set.
    float gone =
        flight.end > flight.barrel ? std::max(mass.distance - flight.barrel, 0.f) / (flight.end - flight.barrel) : 0;
    mass.object->SetScale(mass.homeScale * (scaleMassToZero ? 1 - gone : 1));
    if (mass.distance < flight.end) return;
    // `flight` refers into the optional that is emptied here, so it must not be read below this
    // line.
    mass.flight.reset();
    mass.object->SetActive(false);
}

// The points of a rail are brighter where a mass is near.
void MassDriverController::UpdatePulses() const {
    float reach = 0.5f / std::max(pulseTiling, 0.01f);   // how far a pulse reaches, as a part of the rail's length
    for (const LineState& rail : lines) {
        if (!rail.line || rail.original.size() < 2) continue;
        // Starts from the noted points each time, or the brightness would add up from frame to
        // frame.
        std::vector<LinePoint> points = rail.original;
        for (size_t index = 0; index < points.size(); ++index) {
            float along = float(index) / float(points.size() - 1), light = 0;
            for (const MassState& mass : pool) {
                // With a tiling of 2.5 the reach is 0.2. A mass in the middle of the barrel gives
                // the point at 0.6 a light of 0.5, squared to 0.25 below, so a width of 9 becomes
                // 11.25.
                if (mass.flight)
                    light = std::max(light, 1 - std::abs(mass.distance / mass.flight->barrel - along) / reach);
            }
            points[index].color = Mix(points[index].color, WHITE, light * light);
            points[index].width *= 1 + light * light;
        }
        rail.line->SetPoints(std::move(points));
    }
}

// In the frame "rot", the barrel is 828 units long.
static const RegisterPiece massDriver(
    "mass_driver", {"garden/mass_driver", "garden/payload"}, [](SceneObject& launcher) {
        constexpr float BARREL = 828, RISE = 18;
        constexpr int RAIL_POINTS = 24;
        AddSized(launcher, "garden/mass_driver");
        SceneObject& frame = launcher.AddChild("rot");
        frame.SetPosition({0, 0.1f, -0.475f});
        frame.SetRotation(Euler({-RISE, 0, 0}));
        // Makes the 828 units of the barrel one unit long in the launcher's space.
        frame.SetScale(1 / BARREL);
        for (const char* name : {"mass", "mass (1)", "mass (2)"}) AddSized(frame.AddChild(name), "garden/payload", 60);
        for (float side : {-24.f, 24.f}) {
            std::vector<LinePoint> points;
            for (int index = 0; index < RAIL_POINTS; ++index)
                points.push_back({{side, -14, BARREL * float(index) / (RAIL_POINTS - 1)}, 9, Color::Hex(0x2a90c0)});
            LineRenderer& rail = frame.AddChild("pulseLine").Add<LineRenderer>();
            rail.SetPoints(std::move(points));
            rail.SetLook({.light = 1.5f});
        }
        launcher.Add<MassDriverController>().scaleMassToZero = true;
    });

}   // namespace game
