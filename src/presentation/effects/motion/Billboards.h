#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

// Things that keep their face to the main camera, or to another object.
namespace game {

// Remembers the main camera, and looks for another once that one is gone.
class FacesCamera : public engine::Component {
protected:
    const engine::SceneObject* Eye(bool mustBeActive = false);   // null while there is no camera
    void LookAt(const engine::SceneObject* eye) const;

private:
    engine::Ref<engine::Camera> cachedCamera;
};

// Its z axis points at the camera.
class Billboard final : public FacesCamera {
public:
    void BillboardGameObject() { LookAt(Eye()); }

    void OnEnable() override { BillboardGameObject(); }
    void OnFrame() override { BillboardGameObject(); }
};
using BillboardDino = Billboard;

// Parallel to the picture, and then turned by its offsets, in degrees.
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

// Parallel to the picture, and turned in it.
class BillboardSpinner final : public FacesCamera {
public:
    float localZRotation = 0;   // in degrees

    void OnFrame() override;
};

}   // namespace game
