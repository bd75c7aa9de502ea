#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

// Components that turn an object's face to the main camera, or to another object.
namespace game {

// Remembers the main camera, and looks for another once that camera is gone.
class FacesCamera : public engine::Component {
protected:
    const engine::SceneObject* Eye(bool mustBeActive = false);   // null while there is no camera
    void LookAt(const engine::SceneObject* eye) const;

private:
    engine::Ref<engine::Camera> cachedCamera;
};

// Points the object's z axis at the camera.
class Billboard final : public FacesCamera {
public:
    void BillboardGameObject() { LookAt(Eye()); }

    void OnEnable() override { BillboardGameObject(); }
    void OnFrame() override { BillboardGameObject(); }
};
using BillboardDino = Billboard;

// Keeps the object parallel to the picture, and then turns it by the offsets, in degrees.
class BillboardBetter final : public FacesCamera {
public:
    bool rotateForPortrait = false;
    engine::Vector3 rotateVec{0, 0, -90};

    void SetRollOffset(float degrees) { rollOffsetDegrees = degrees; }
    void SetYawOffset(float degrees) { yawOffsetDegrees = degrees; }

    void OnFrame() override;

private:
    float rollOffsetDegrees = 0, yawOffsetDegrees = 0;
};

// Keeps the object parallel to the picture, and turns it in the picture's plane.
class BillboardSpinner final : public FacesCamera {
public:
    float localZRotation = 0;   // in degrees

    void OnFrame() override;
};

}   // namespace game
