/*
 * Turns the camera around the chamber by adding up speed and acceleration over real time. Each
 * change of the motion and each placement goes through AdvanceOrbit first, so that the time gone
 * by is counted at the old speed.
 */
#include "chamber/crash/CrashCamera.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

CameraHandler& Rig() { return *GameController::camHandler; }

CrashCamera::CrashCamera(SceneObject& chamber)
    : chamber(chamber),
      rotation(Rig().GetRotation()),
      target(glm::inverse(chamber.WorldMatrix()) * Vector4(Rig().GetRootPosition(), 1)),
      lastOrbitTime(clocks().RealTime()) {}

void CrashCamera::AdvanceOrbit() {
    float seconds = float(clocks().RealTime() - std::exchange(lastOrbitTime, clocks().RealTime()));
    // Exact for a constant acceleration: 10 degrees a second, growing by 4 each second, turn 5.5
    // degrees in half a second and end at 12.
    rotation.y += (orbitSpeed + orbitAcceleration * seconds / 2) * seconds;
    orbitSpeed += orbitAcceleration * seconds;
}

void CrashCamera::SetOrbit(float speed, float acceleration) {
    AdvanceOrbit();
    orbitSpeed = speed;
    orbitAcceleration = acceleration;
}

void CrashCamera::SetCameraPitch(float pitch) {
    rotation.x = pitch;
    ApplyCamera();
}

void CrashCamera::ApplyCamera() {
    AdvanceOrbit();
    Rig().PlaceAt(Vector3(chamber->WorldMatrix() * Vector4(target, 1)));
    Rig().SetRotation(rotation);
    Rig().CompleteSmoothMovement(false);
}

CrashCamera::Pose CrashCamera::CurrentPose() const { return {rotation, target, Rig().Fov()}; }

void CrashCamera::MatchCamera(const Pose& pose) {
    SetOrbit(0, 0);
    rotation = pose.rotation;
    target = pose.target;
    Rig().SetZoom(pose.fov);
    ApplyCamera();
}

void CrashCamera::BeginGardenCut() {
    AdvanceOrbit();
    // What is left is the garden camera's rotation without the orbit's yaw. ApplyGardenCamera adds
    // the current yaw, so the garden turns on with the chamber.
    gardenRotation = Rig().GetRotation() - Vector3(0, rotation.y, 0);
}

void CrashCamera::ApplyGardenCamera() {
    AdvanceOrbit();
    Rig().SetRotation(gardenRotation + Vector3(0, rotation.y, 0));
    Rig().CompleteSmoothMovement(false);
}

}   // namespace game
