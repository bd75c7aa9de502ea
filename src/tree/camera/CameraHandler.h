#pragma once

#include "engine/motion/SmoothDamp.h"
#include "engine/render/Camera.h"
#include "tree/camera/ICameraModule.h"

namespace game {

class CamShake;
class CameraHandlerTarget;

// Moves the camera of a simulation. Callers set where the camera shall be and how fast it gets there; once a frame,
// after everything else has moved, place, distance, height and angles each take a step towards their target.
//
// The camera turns around a root, which may follow something. The camera stands `CamDistance` behind the root and
// `ViewHeight` above it, and looks at the root. Lengths are units of the world, angles degrees; a negative duration
// keeps the last one.
class CameraHandler : public engine::Component {
public:
    static constexpr int ORDER = 100;   // the handler moves after all other components

    // Adds a rig with its camera, ready to use.
    static CameraHandler& AddTo(engine::SceneObject& parent);

    engine::Camera& cam() const { return *camera; }
    engine::SceneObject& Root() const { return *root; }
    CamShake& shake() const { return *shaker; }

    // -- What the camera looks at

    engine::Ref<engine::SceneObject> goFollowing;      // the object that the root follows; null if there is none
    engine::Ref<engine::SceneObject> focusTransform;   // what the camera looks at; null for the root
    engine::Ref<CameraHandlerTarget> focusCHT;         // the target in focus; null if there is none
    engine::Vector3 upVector{0, 1, 0};
    engine::Vector3 focusOffset{0};   // turns the view away from the focus

    // -- Where the root is

    const engine::Vector3 GetRootPosition() const { return root->WorldPosition(); }
    void PlaceAt(const engine::Vector3& position);
    void PanTo(const engine::Vector3& position, float duration);
    void PanBy(const engine::Vector3& offset);
    engine::Vector3 PanTarget() const { return goFollowing ? goFollowing->WorldPosition() : rootPosition.target; }

    // -- How the camera stands to the root. The functions that begin with "Set" take effect at once.

    float CamDistance() const;
    void SetCamDistance(double distance);
    void MoveCamDistance(float distance, float duration);
    double GetCameraZoomTarget() const;   // the distance at which the camera will arrive
    float ViewHeight() const;
    float ViewHeightTarget() const { return height.target; }   // the height at which the camera will arrive
    void SetViewHeight(float height);
    void MoveViewHeight(float height, float duration);
    float Fov() const { return camera->fieldOfView; }
    void SetZoom(float fieldOfView);
    void ZoomTo(float fieldOfView, float duration);
    float ZoomTarget() const { return zoom.target; }

    engine::Vector3 GetRotation() const;   // pitch, yaw and roll
    void SetRotation(const engine::Vector3& degrees);
    void SetRotateX(float pitch);
    void RotateX(float pitch, float duration);
    void SetRotateY(float yaw);
    void RotateY(float yaw, float duration);   // turns at once without a duration
    // The speed at which the camera circles by itself, in degrees for each sixtieth of a second; 0 while it doesn't.
    float orbitSpeed = 0;
    void StopOrbitAtCurrentRotation();

    // -- How the camera gets to its place

    // Makes the camera lag behind its rig for a while: how long it takes to reach the rig's place, and to turn to what
    // it looks at, in seconds.
    void LookSmoothing(float positionTime, float lookTime);
    float GetLookSmoothTime() const { return look.time; }
    void SetLookSmoothTime(float lookTime) { look.time = lookTime; }
    bool lockLooking = true;   // after each frame, the camera turns without a lag again
    void DoDragStart();
    void FinishLook();
    void CompleteSmoothMovement(bool completeZoom = true);   // the camera arrives at its targets now

    // -- The picture

    // How much further right and up the camera looks, in widths and heights of the picture. At 0, the focus is in the
    // middle of the part that panels leave free.
    engine::Vector2 lensShiftOffset{0, 0};
    std::optional<engine::Vector2> LensShiftOverride;
    void RefreshClipPlanes(const CameraHandlerTarget* target);

    // -- Modules that move the camera

    // Lets the module move the rig in place of this handler.
    void SetActiveCameraModule(Quill::CameraLogic::ICameraModule& module);
    void UnsetActiveCameraModule(const Quill::CameraLogic::ICameraModule& module);
    Quill::CameraLogic::CameraRigContext GetRigContext() const { return {*root, *camera, *damp, *target}; }
    // Tells the module, if there is one, what to look at.
    void SetTargetHelper(engine::SceneObject* lookAt, bool isInstant);
    float CalcActualDistanceSquared(const engine::Vector3& position) const;   // from the camera itself
    double CalcActualDistanceSquaredDoublePrecision(const Quill::Util::DVector3& position) const;

    void OnAfterFrame() override;
    void OnApplicationQuit() override;   // notes where the player has left the tree

    // --- For tests and tools

    bool logEvents = false;   // pans are logged

    // --- Called by nobody today

    float GetDistMagnitude() const;   // from the root to the camera
    void RotateYBy(float degrees, float duration) { RotateY(yaw.target + degrees, duration); }

private:
    void UpdateCamera(float seconds);
    void UpdateLensShift();
    void MoveRig(float seconds);
    void Turn(const engine::Vector3& degrees);   // turns the root
    void Look(float seconds);
    engine::Quaternion WantedRotation() const;

    engine::SceneObject *root = nullptr, *target = nullptr, *damp = nullptr;
    engine::Camera* camera = nullptr;
    CamShake* shaker = nullptr;
    Quill::CameraLogic::ICameraModule* activeModule = nullptr;

    engine::Vector3 rotation{0};
    engine::Smoothed<engine::Vector3> rootPosition{.time = 0.3f};
    engine::Smoothed<float> distance{.target = 0.3f}, height{.target = 0.3f}, zoom{.target = 50}, pitch, yaw;
    engine::Smoothed<engine::Vector3> follow{.time = 0};   // the camera's place as it lags behind the rig
    engine::Smoothed<float> look{.time = 0.25f};           // the angle that the camera has yet to turn
};

}   // namespace game
