#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

class CameraHandler;
CameraHandler& Rig();
inline float Clamp(float t) { return std::clamp(t, 0.f, 1.f); }

// Circles the chamber, faster or slower, and goes on turning while the crash cuts to a garden. Angles are degrees. It
// runs in real time.
class CrashCamera {
public:
    struct Pose {
        engine::Vector3 rotation, target;   // the target in the chamber's space
        float fov;
    };

    explicit CrashCamera(engine::SceneObject& chamber);   // begins where the camera stands

    float OrbitSpeed() const { return orbitSpeed; }
    void SetOrbit(float speed, float acceleration);
    void SetCameraPitch(float pitch);
    void ApplyCamera();

    Pose CurrentPose() const;
    void MatchCamera(const Pose& pose);   // moves the camera there, and ends its circling

    void BeginGardenCut();
    void ApplyGardenCamera();

private:
    void AdvanceOrbit();

    engine::Ref<engine::SceneObject> chamber;
    engine::Vector3 rotation, target, gardenRotation{0};
    float orbitSpeed = 0, orbitAcceleration = 0;
    double lastOrbitTime;
};

}   // namespace game
