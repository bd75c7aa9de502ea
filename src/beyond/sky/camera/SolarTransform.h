#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class CameraHandlerTarget;
class ITruePosition;

// A target of the solar camera, with all that the camera has to know of it. A default SolarTransform stands for no
// target.
class SolarTransform {
public:
    SolarTransform() = default;
    explicit SolarTransform(engine::SceneObject& target);
    static SolarTransform Evaluate(engine::SceneObject* target) {
        return target ? SolarTransform(*target) : SolarTransform();
    }

    DVector3 cameraOffset;         // from the body to the point that the camera circles
    bool useRotationFix = false;   // the camera keeps its roll on the way there

    DVector3 GetRealSolution() const;
    // Both positions are relative to the camera.
    DVector3 GetWorldPosition() const;
    DVector3 GetWorldCameraAnchor() const { return GetWorldPosition() + cameraOffset; }

    double GetPreferredZoomDistance() const;
    double GetMinimumZoomDistance() const;
    engine::SceneObject* GetConfigSceneObject() const;   // the object of the body's OrbitBindings
    engine::SceneObject* GetActualTransform() const { return myTransform.Get(); }

    // True for the two targets that stand for no body.
    static bool Debug_CheckIfDefaultOrMoveableCHT(const engine::SceneObject* target) {
        return target && (target->name == "DefaultCHT" || target->name == "MoveableCHT");
    }

    // --- Called by nobody today

    bool HasRealSolution() const { return bool(positionHelper); }
    std::string GetDebugString() const;

private:
    engine::Ref<engine::SceneObject> myTransform;
    engine::Ref<ITruePosition> positionHelper;
    engine::Ref<OrbitBindings> bindings;
    engine::Ref<CameraHandlerTarget> cht;
};

// Remembers an object's place, turn and scale within its parent.
struct SaveTransformState {
    engine::Vector3 localPosition{0}, localScale{1};
    engine::Quaternion localRotation{1, 0, 0, 0};

    void StoreTransformLocal(const engine::SceneObject& object);
    void ApplyToLocal(engine::SceneObject& object) const;
};

}   // namespace game
