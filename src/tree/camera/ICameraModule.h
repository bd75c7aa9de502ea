#pragma once

#include "core/DVector3.h"
#include "engine/base/Vector.h"

namespace engine {
class Camera;
class SceneObject;
}   // namespace engine

// Moves a camera rig in place of the rig's handler, where lengths are measured in another way: one such module flies
// through the solar system.
namespace Quill::CameraLogic {

// The parts of a rig.
struct CameraRigContext {
    engine::SceneObject& rootTransform;   // what the camera turns around and looks at
    engine::Camera& cameraTransform;
    engine::SceneObject& dampTransform;        // carries the camera after its target
    engine::SceneObject& camTransformTarget;   // where the camera should be
};

class ICameraModule {
public:
    virtual ~ICameraModule() = default;
    virtual void OnEnterModule() = 0;
    virtual void OnExitModule() = 0;
    virtual void UpdateLogic(float seconds) = 0;

    virtual engine::Vector3 GetRotationEuler() const = 0;   // in degrees
    virtual void SetRotationEuler(engine::Vector3 degrees) = 0;
    virtual void OnDragStart() = 0;   // the player turns the camera, by hand or with a stick
    virtual void CompleteMovementInstantly() = 0;
    virtual void SetCamDistance(double targetDistance) = 0;
    virtual double GetCameraZoomTarget() const = 0;
    virtual void SetUserLookAtTarget(engine::SceneObject* target, bool isInstant) = 0;
    virtual double GetCameraDistanceSquaredTo(const Util::DVector3& position) const = 0;
};

}   // namespace Quill::CameraLogic
