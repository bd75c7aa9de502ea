#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

enum class TransitionStyle : int {
    LookZoomNoTransition,   // the camera turns to the target, then flies
    LookZoomOrbit,          // the camera turns to the target, flies, and then swings around it
    LookOrbitAndZoom,       // the camera swings while it flies
};

// A component of a body that wants to be seen from the side of another one, such as a planet from its sun.
class CustomSolarOrientation final : public engine::Component {
public:
    bool enableCSO = true;
    TransitionStyle useTransition = TransitionStyle::LookOrbitAndZoom;
    bool onlyApplyDuringNewLife = true;
    float debugScaleTime = 1;
    engine::Ref<OrbitBindings> focusTarget;
    engine::Vector3 focusOffset{0};   // degrees off the line from body to focusTarget, to show some of the night side
    // If there is no focusTarget, the camera takes this object's orientation.
    engine::Ref<engine::SceneObject> matchOrientation;

    bool AppliesNow() const;
    engine::Quaternion GetWorldTargetCameraOrientation() const;

    void OnCreate() override;
};

}   // namespace game
