#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class CameraHandlerTarget;
class ITruePosition;

// What the solar camera aims at, with all that it has to know of it. One made of nothing is the identity, which stands
// for no target.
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
    // As seen from the camera.
    DVector3 GetWorldPosition() const;
    DVector3 GetWorldCameraAnchor() const { return GetWorldPosition() + cameraOffset; }

    double GetPreferredZoomDistance() const;
    double GetMinimumZoomDistance() const;
    engine::SceneObject* GetConfigSceneObject() const;   // that of its OrbitBindings
    engine::SceneObject* GetActualTransform() const { return myTransform.Get(); }

    // Whether it is one of the two targets that stand for no body.
    static bool IsDefaultOrMoveableCHT(const engine::SceneObject& target) {
        return target.name == "DefaultCHT" || target.name == "MoveableCHT";
    }

    // --- For tests and tools

    bool HasRealSolution() const { return bool(positionHelper); }

private:
    engine::Ref<engine::SceneObject> myTransform;
    engine::Ref<ITruePosition> positionHelper;
    engine::Ref<OrbitBindings> bindings;
    engine::Ref<CameraHandlerTarget> cht;
};

// Where an object stood to its parent.
struct SaveTransformState {
    engine::Vector3 localPosition{0}, localScale{1};
    engine::Quaternion localRotation{1, 0, 0, 0};

    void StoreTransformLocal(const engine::SceneObject& object);
    void ApplyToLocal(engine::SceneObject& object) const;
};

enum class TransitionStyle : int {
    LookZoomNoTransition,   // the camera turns to the target, then flies
    LookZoomOrbit,          // and then swings around it
    LookOrbitAndZoom,       // it swings while it flies
};

// Stands on a body that wants to be seen from the side of another one, such as a planet from its sun.
class CustomSolarOrientation final : public engine::Component {
public:
    bool enableCSO = true;
    TransitionStyle useTransition = TransitionStyle::LookOrbitAndZoom;
    bool onlyApplyDuringNewLife = true;
    bool disableCutsceneCSO = false;   // it doesn't count in the flight of a rank-up
    float debugScaleTime = 1;
    engine::Ref<OrbitBindings> focusTarget;
    engine::Vector3 focusOffset{0};   // degrees off the line from there, so that one sees some of its night
    engine::Ref<engine::SceneObject> matchOrientation;   // without a focus, the camera is turned like this

    bool AppliesNow() const;
    engine::Quaternion GetWorldTargetCameraOrientation() const;

    void OnCreate() override;
};

}   // namespace game
