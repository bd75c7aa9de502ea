/*
 * Moves a camera on a rig. The root stands at the place looked at and carries the turn, and the
 * target hangs from it at the wanted height and distance. A follower trails the target, and the
 * eye on it turns towards the focus. Methods that set a value jump there at once, while those that
 * take a duration only set a goal, which UpdateCamera approaches after each frame. While a module
 * is active it moves the camera in place of the rig, though zoom and lens shift are still handled
 * here.
 */
#include "tree/camera/CameraHandler.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/ClassName.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "tree/camera/CamShake.h"
#include "tree/camera/CameraControllerUtil.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/hud/HudStage.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;
using namespace Quill::CameraLogic;

namespace game {

namespace {

// A negative duration keeps the time that the channel already has.
template <class T>
void Aim(Smoothed<T>& channel, const T& target, float duration) {
    channel.target = target;
    if (duration >= 0) channel.time = duration;
}

std::string TextOf(const Vector3& place) { return fmt::format("({:.2f}, {:.2f}, {:.2f})", place.x, place.y, place.z); }

}   // namespace

CameraHandler& CameraHandler::AddTo(SceneObject& parent) {
    SceneObject& home = parent.AddChild("Camera");
    return home.Add<CameraHandler>([&](CameraHandler& handler) {
        handler.root = &home.AddChild("root");
        handler.target = &handler.root->AddChild("target");
        // The follower stands beside the root and not below it, so the root's turns and moves
        // reach it only through the smoothing in MoveRig. The shaker moves the eye within the
        // follower, and so its trembling isn't smoothed away.
        handler.damp = &home.AddChild("follower");
        SceneObject& eye = handler.damp->AddChild("eye");
        handler.camera = &eye.Add<engine::Camera>();
        handler.shaker = &eye.Add<CamShake>();
    });
}

// -- The place of the root

void CameraHandler::PlaceAt(const Vector3& position) {
    goFollowing = nullptr;
    root->SetWorldPosition(position);
    // The channel has to jump along with the root, or the next step would glide back to the old
    // goal.
    rootPosition.JumpTo(position);
}

void CameraHandler::PanTo(const Vector3& position, float duration) {
    if (logEvents) LogInfo("PanTo: {} duration: {}", TextOf(position), duration);
    goFollowing = nullptr;
    Aim(rootPosition, position, duration);
}

void CameraHandler::PanBy(const Vector3& offset) {
    if (logEvents) LogInfo("PanBy: {}", TextOf(offset));
    PlaceAt(GetRootPosition() + offset);
}

// -- How the camera stands to the root

float CameraHandler::CamDistance() const { return -target->Position().z; }
// The real distance, with height, lag and shaking in it, whereas CamDistance is just the part
// along the root's z axis.
float CameraHandler::GetDistMagnitude() const {
    return glm::distance(GetRootPosition(), camera->object().WorldPosition());
}

float CameraHandler::ViewHeight() const { return target->Position().y; }

void CameraHandler::SetCamDistance(double newDistance) {
    // The channel takes the value even when a module is active, so the rig has it when the module
    // leaves. The module gets the full double.
    distance.JumpTo(float(newDistance));
    if (activeModule) return activeModule->SetCamDistance(newDistance);
    target->SetPosition({0, ViewHeight(), -distance.target});
}

void CameraHandler::MoveCamDistance(float newDistance, float duration) { Aim(distance, newDistance, duration); }

double CameraHandler::GetCameraZoomTarget() const {
    return activeModule ? activeModule->GetCameraZoomTarget() : distance.target;
}

void CameraHandler::SetViewHeight(float newHeight) {
    height.JumpTo(newHeight);
    target->SetPosition({0, newHeight, -CamDistance()});
}

void CameraHandler::MoveViewHeight(float newHeight, float duration) { Aim(height, newHeight, duration); }

void CameraHandler::SetZoom(float fieldOfView) {
    zoom.JumpTo(fieldOfView);
    camera->fieldOfView = fieldOfView;
}

void CameraHandler::ZoomTo(float fieldOfView, float duration) { Aim(zoom, fieldOfView, duration); }

void CameraHandler::Turn(const Vector3& degrees) {
    rotation = degrees;
    root->SetRotation(CameraControllerUtil::Euler(degrees));
}

Vector3 CameraHandler::GetRotation() const { return activeModule ? activeModule->GetRotationEuler() : rotation; }

void CameraHandler::SetRotation(const Vector3& degrees) {
    if (activeModule) return activeModule->SetRotationEuler(degrees);
    Turn(degrees);
    // Both goals follow the new angles; otherwise MoveRig would turn the root back towards the old
    // ones.
    pitch.JumpTo(degrees.x);
    yaw.JumpTo(degrees.y);
}

void CameraHandler::SetRotateX(float newPitch) {
    pitch.JumpTo(newPitch);
    Turn({newPitch, rotation.y, rotation.z});
}

void CameraHandler::RotateX(float newPitch, float duration) { Aim(pitch, newPitch, duration); }

void CameraHandler::SetRotateY(float newYaw) {
    yaw.JumpTo(newYaw);
    Turn({rotation.x, newYaw, rotation.z});
}

void CameraHandler::RotateY(float newYaw, float duration) {
    // Unlike RotateX, a negative duration here means at once: the yaw jumps, and the tiny time
    // keeps a former, longer one from staying in force.
    if (!(duration >= 0)) SetRotateY(newYaw);
    Aim(yaw, newYaw, duration >= 0 ? duration : 1e-7f);
}

void CameraHandler::StopOrbitAtCurrentRotation() {
    orbitSpeed = 0;
    // During an orbit the goals of pitch and yaw aren't followed and grow stale. Setting the
    // present rotation makes it the goal, so the camera stays where the orbit ended.
    SetRotation(GetRotation());
    pitch.speed = yaw.speed = 0;
}

// -- How the camera gets to its place

void CameraHandler::LookSmoothing(float positionTime, float lookTime) {
    follow.time = positionTime;
    look.time = lookTime;
}

void CameraHandler::DoDragStart() {
    // With no lag the camera sticks to the rig, and so to the finger. The lock makes Look drop its
    // own smoothing as well.
    follow.time = 0;
    lockLooking = true;
    if (activeModule) activeModule->OnDragStart();
}

void CameraHandler::FinishLook() { LookSmoothing(0, 0); }

void CameraHandler::CompleteSmoothMovement(bool completeZoom) {
    if (activeModule) return activeModule->CompleteMovementInstantly();
    if (GameView* view = GameController::CurrentView()) view->moveSpeed = Vector3(0);
    // The order matters: root, distance, height and turn decide where the target is, the follower
    // is put there, and only then can the eye's rotation be worked out from its final place.
    root->SetWorldPosition(PanTarget());
    rootPosition.speed = Vector3(0);
    if (completeZoom) SetZoom(zoom.target);
    SetCamDistance(distance.target);
    SetViewHeight(height.target);
    // A running orbit keeps its present angle, since the goals don't apply to it.
    if (orbitSpeed == 0) Turn({pitch.target, yaw.target, rotation.z});
    damp->SetWorldPosition(target->WorldPosition());
    camera->object().SetWorldRotation(WantedRotation());
    FinishLook();
    rootPosition.time = distance.time = height.time = pitch.time = yaw.time = 0;
    if (completeZoom) zoom.time = 0;
}

void CameraHandler::OnAfterFrame() { UpdateCamera(float(clocks().RealDeltaTime())); }

void CameraHandler::UpdateCamera(float seconds) {
    if (auto& field = camera->effects.depthOfField; field.size > 0) field.focalLength = CamDistance();
    UpdateLensShift();
    camera->fieldOfView = zoom.Step(camera->fieldOfView, seconds);
    if (activeModule) {
        activeModule->UpdateLogic(seconds);
    } else {
        MoveRig(seconds);
    }
}

void CameraHandler::UpdateLensShift() {
    // Panels cover a part of the screen, so the camera aims for the middle of the rest.
    Rect stage = HudStage::Area();
    Vector2 middle = stage.IsEmpty() ? Vector2(0.5f) : stage.Center() / camera->PictureSize();
    // With a picture 1000 wide and a stage from 0 to 700, the middle is 0.35 and the shift 0.15.
    // An override replaces the whole sum, the offset included.
    camera->lensShift = LensShiftOverride.value_or(lensShiftOffset + Vector2(0.5f) - middle);
}

void CameraHandler::MoveRig(float seconds) {
    // Whoever is followed doesn't change the place to which the root returns afterwards.
    Vector3 own = std::exchange(rootPosition.target, PanTarget());
    root->SetWorldPosition(rootPosition.Step(GetRootPosition(), seconds));
    // The step needed the followed object's place as its goal; the root's own goal is now put
    // back.
    rootPosition.target = own;
    target->SetPosition({0, height.Step(ViewHeight(), seconds), -distance.Step(CamDistance(), seconds)});

    if (orbitSpeed != 0 && !std::isnan(orbitSpeed)) {
        // The speed is in degrees per sixtieth of a second: 0.1 turns the camera by 6 degrees a
        // second, whatever the frame rate.
        Turn({rotation.x, rotation.y + orbitSpeed * 60 * seconds, rotation.z});
    } else {
        Turn({StepAngle(pitch, rotation.x, seconds), StepAngle(yaw, rotation.y, seconds), rotation.z});
    }

    // The lag behind the rig wears off by itself.
    follow.time = follow.time < 0.01f ? 0 : std::max(0.f, follow.time - 0.25f * seconds);
    follow.target = target->WorldPosition();
    damp->SetWorldPosition(follow.Step(damp->WorldPosition(), seconds));
    Look(seconds);
}

Quaternion CameraHandler::WantedRotation() const {
    const SceneObject& focus = focusTransform ? *focusTransform : *root;
    Vector3 way = focus.WorldPosition() - camera->object().WorldPosition();
    // The offset is multiplied on the right, so it turns the camera about its own axes after it
    // has been aimed.
    return CameraControllerUtil::LookRotation(way, upVector) * CameraControllerUtil::Euler(focusOffset);
}

void CameraHandler::Look(float seconds) {
    SceneObject& eye = camera->object();
    Quaternion wanted = WantedRotation(), now = eye.WorldRotation();
    constexpr float AS_GOOD_AS_EQUAL = 0.999999f;
    // A quaternion and its negative are the same rotation, hence the absolute value.
    float likeness = std::abs(glm::dot(now, wanted));
    if (look.time <= 0) {
        look.speed = 0;
        eye.SetWorldRotation(wanted);
    } else if (likeness <= AS_GOOD_AS_EQUAL) {
        float angle = glm::degrees(2 * std::acos(likeness));
        look.target = 0;
        // Step returns the angle that is left on the way to 0. If 8 of 10 degrees remain, the eye
        // turns by 0.2 of the way. Nearly equal rotations were sorted out above, so the angle
        // isn't 0 here.
        eye.SetWorldRotation(glm::slerp(now, wanted, 1 - look.Step(angle, seconds) / angle));
    }
    if (lockLooking) look.time = 0;
}

void CameraHandler::OnApplicationQuit() {
    const char* tree = GameScene::IsDinosaurSim() ? "DinoTree" : GameScene::IsMainSim() ? "MainTree" : nullptr;
    if (!tree || !GameController::instance()) return;
    PlayerPrefsUtil::SetFloat(fmt::format("{}X", tree), GetRootPosition().x);
    PlayerPrefsUtil::SetFloat(fmt::format("{}Y", tree), GetRootPosition().y);
}

// -- The picture

void CameraHandler::RefreshClipPlanes(const CameraHandlerTarget* forTarget) {
    GameView* view = GameController::CurrentView();
    if (!view) return;
    // Without a target the map mode of the view is enough; a target must also allow panning.
    bool isInMapMode = view->mapViewActive && (!forTarget || forTarget->allowPan);
    camera->near = view->NearPlane(isInMapMode);
}

// -- Modules that move the camera

void CameraHandler::SetActiveCameraModule(ICameraModule& module) {
    if (activeModule == &module) return;
    if (activeModule) activeModule->OnExitModule();
    // The old module leaves while it is still the active one, and the new one is already active
    // when it enters, so calls that it makes to the handler come back to it.
    activeModule = &module;
    module.OnEnterModule();
}

void CameraHandler::UnsetActiveCameraModule(const ICameraModule& module) {
    if (activeModule != &module) return LogError("tried to unset non-active module: {}", ClassName(typeid(module)));
    // The pointer is cleared first, so whatever the module sets on the handler while leaving goes
    // to the rig.
    std::exchange(activeModule, nullptr)->OnExitModule();
}

void CameraHandler::SetTargetHelper(SceneObject* lookAt, bool isInstant) {
    if (activeModule) activeModule->SetUserLookAtTarget(lookAt, isInstant);
}

float CameraHandler::CalcActualDistanceSquared(const Vector3& position) const {
    Vector3 way = position - camera->object().WorldPosition();
    return glm::dot(way, way);
}

double CameraHandler::CalcActualDistanceSquaredDoublePrecision(const Quill::Util::DVector3& position) const {
    // A module measures in doubles; without one, the position is narrowed to floats and far places
    // lose precision.
    return activeModule ? activeModule->GetCameraDistanceSquaredTo(position)
                        : CalcActualDistanceSquared(position.ToVec3());
}

}   // namespace game
