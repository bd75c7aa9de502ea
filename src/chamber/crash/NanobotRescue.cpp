/*
 * Moves the chamber's nanobots along a ring around the semblance. The three point functions give
 * places on one shared path, and the Fly and Orbit methods put the bots there and turn them. The
 * caller drives the phases in the order in, orbit, out, and passes the last orbit angle on as
 * `startDegrees`, or the bots would jump. The fleet is shown for this time in place of the null
 * node, and the destructor reverses that and restores the bots' poses.
 */
#include "chamber/crash/NanobotRescue.h"

#include "chamber/crash/CrashCamera.h"
#include "chamber/crash/RepairSparks.h"
#include "chamber/view/ChamberFleet.h"
#include "chamber/view/ChamberView.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Turns.h"
#include "engine/scene/Scene.h"
#include "nanobots/bodies/BotArms.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

static Vector3 MiddleOf(const SceneObject& part) { return Vector3(part.Get<MeshRenderer>()->Extent()); }

// Takes the direction from body to eye in the bot's own space and returns the turn that brings it
// to the front. A bot whose eye is already in front gets no turn.
static Quaternion EyeCorrection(const SceneObject& bot) {
    const SceneObject *eye = bot.FindDescendant("eye"), *body = bot.FindDescendant("body");
    Vector3 way = eye && body ? MiddleOf(*eye) - MiddleOf(*body) : Vector3(0);
    return glm::inverse(LookRotation(glm::inverse(bot.WorldRotation()) * way));
}

// Speed times duration gives the degrees that the ring turns in a phase: 30 degrees a second for 2
// s make 60. The curves need them to meet the ring at its own speed.
NanobotRescue::NanobotRescue(GameViewMapRoom& room, float orbitSpeed, float arrivalDuration, float departureDuration)
    : chamber(room),
      middle(room.ruzizudedHolder->WorldPosition()),
      arrivalDegrees(orbitSpeed * arrivalDuration),
      departureDegrees(orbitSpeed * departureDuration) {
    room.fleet->nullNodeTransform->SetActive(false);
    room.fleet->object().SetActive(true);
    for (const ChamberFleet::NanobotPath& path : room.fleet->nanobotPaths) {
        ParticleSystem& cone = CreateParticles(room.object(), "Repair cone",
                                               {.rate = 100,
                                                .source = ParticleStyle::Source::Cone,
                                                .extent = {0.12f, 5, 0},
                                                .speed = 11,
                                                .lifetime = 1.2f,
                                                .size = 0.32f,
                                                .startColor = Color{0.35f, 1, 0.9f, 0.85f},
                                                .most = 240,
                                                .viewSizes = {0.003f, 1},
                                                .playsAtOnce = false});
        cone.order = 2;   // the chamber's glass never covers it
        if (auto* arms = path.nanobot->GetInChildren<BotArms>()) arms->PlayClawAnimation();
        // The resting pose must be taken before FlyBotsIn moves the bot below.
        bots.push_back({path.nanobot, path.nanobot->FindDescendant("eye"), FutureBreachPose(*path.nanobot),
                        EyeCorrection(*path.nanobot), cone});
    }
    // Puts the bots at the start of their way at once, so they aren't seen at their resting
    // places.
    FlyBotsIn(0);
}

NanobotRescue::~NanobotRescue() {
    if (!chamber || world().IsTearingDown()) return;
    for (const Bot& bot : bots) {
        bot.rest.Restore();
        bot.repair->object().Destroy();
    }
    chamber->fleet->object().SetActive(false);
    chamber->fleet->nullNodeTransform->SetActive(true);
}

// Spreads the bots evenly on a circle of radius 12 and lets their height swing twice a turn by up
// to 2.5. Of four bots, number 1 at angle 0 is at 90 degrees: x 0, z 12, and y 2.5 * sin(180
// degrees + 1 radian), about -2.1. The lower bound of 1 avoids a division by zero.
Vector3 NanobotRescue::OrbitPoint(int index, float angle) const {
    float around = glm::radians(float(index) * 360 / float(std::max<size_t>(bots.size(), 1)) + angle);
    return middle + Vector3(12 * std::cos(around), 2.5f * std::sin(2 * around + float(index)), 12 * std::sin(around));
}

// The bots join the ring and leave it at the speed with which it turns.
Vector3 NanobotRescue::ArrivalPoint(int index, float progress) const {
    // At progress 0 the angle is -360, a full turn before the bot's place, and at 1 it is 0. The
    // cubic part has no slope at the end, so just the ring's speed remains there. With 60 arrival
    // degrees, half way gives -30 - 0.125 * 300 = -67.5.
    float left = 1 - progress;
    return OrbitPoint(index, -left * arrivalDegrees - left * left * left * (360 - arrivalDegrees)) -
           Y_AXIS * (1 - Smooth(progress)) * float(55 + 4 * index);
}

Vector3 NanobotRescue::DeparturePoint(int index, float progress, float startDegrees) const {
    // The reverse of the arrival: it begins at the ring's speed and gains until 300 degrees are
    // covered. With 60 departure degrees, half way gives 30 + 0.125 * 240 = 60 degrees, and bot 0
    // is 17.5 higher.
    float square = progress * progress;
    return OrbitPoint(index,
                      startDegrees + departureDegrees * progress + (300 - departureDegrees) * square * progress) +
           Y_AXIS * square * float(70 + 4 * index);
}

// With an `upright` of 0 the bot looks where it flies, with 1 at the semblance.
void NanobotRescue::PlaceBot(const Bot& bot, const Vector3& position, const Vector3& direction, float upright) const {
    bot.object->SetWorldPosition(position);
    // Too short a direction gives no usable heading, so the bot moves but keeps its rotation.
    if (glm::length(direction) < 1e-4f) return;
    Quaternion travel = LookRotation(direction, Rig().cam().object().WorldRotation() * Y_AXIS);
    // The correction stands on the right and so applies first, in the bot's own space, before the
    // look rotation.
    bot.object->SetWorldRotation(glm::slerp(travel, LookRotation(middle - position), upright) * bot.eyeCorrection);
}

void NanobotRescue::FlyBotsIn(float progress) {
    progress = std::clamp(progress, 0.f, 1.f);
    for (int i = 0; i < std::ssize(bots); ++i) {
        Vector3 place = ArrivalPoint(i, progress);
        // The heading is the step from a slightly earlier point on the path. From 0.55 on the bot
        // turns to the semblance; at 0.775 half of that stretch is done.
        PlaceBot(bots[i], place, place - ArrivalPoint(i, progress - 0.001f), Smooth((progress - 0.55f) / 0.45f));
    }
}

// Angle 0 is where FlyBotsIn ends, so `degrees` should start there.
void NanobotRescue::OrbitBots(float degrees) {
    for (int i = 0; i < std::ssize(bots); ++i) {
        const Bot& bot = bots[i];
        Vector3 place = OrbitPoint(i, degrees);
        PlaceBot(bot, place, middle - place, 1);
        // Read after PlaceBot, because the eye moves with the bot. Without an eye the beam starts
        // at the bot's place.
        Vector3 eye = bot.eye ? MiddleOf(*bot.eye) : place;
        bot.repair->object().SetWorldPosition(eye);
        bot.repair->object().SetWorldRotation(LookRotation(middle - eye) *
                                              AboutAxis(X_AXIS, 90));   // a cone opens upwards
        // Starts the beam on the first call and doesn't restart it on later ones.
        if (!bot.repair->IsPlaying()) bot.repair->Play();
    }
}

void NanobotRescue::FlyBotsOut(float progress, float startDegrees) {
    for (int i = 0; i < std::ssize(bots); ++i) {
        bots[i].repair->Stop();
        Vector3 place = DeparturePoint(i, progress, startDegrees);
        // The heading looks slightly ahead on the path, and the turn away from the semblance is
        // done at 0.45.
        PlaceBot(bots[i], place, DeparturePoint(i, progress + 0.001f, startDegrees) - place,
                 1 - Smooth(progress / 0.45f));
    }
    if (progress >= 1) chamber->fleet->object().SetActive(false);
}

}   // namespace game
