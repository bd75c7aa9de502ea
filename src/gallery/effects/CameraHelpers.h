#pragma once

#include "engine/scene/Component.h"
#include "tree/camera/CameraHandlerTarget.h"

namespace engine {
class Collider;
}   // namespace engine

// Components that follow the camera, or make it step aside.
namespace game {

// Lets a backdrop move with the camera: on each axis wholly (1), not at all (0), or a part of the way.
class PlaceAtCameraLate final : public engine::Component {
public:
    engine::Vector3 LerpMask{1};

    void OnStart() override;
    void OnAfterFrame() override;

private:
    engine::Vector3 InitialPos{0};
};

// Lets its object grow with the distance from the camera, so that the player still sees it from far away.
class ScaleObjectByCamDistance final : public engine::Component {
public:
    float minDist = 10, maxDist = 1e7f;
    float minScale = 1, maxScale = 10;
    float artisticMinScale = 1, artisticMaxScale = 1;   // the two scales are multiplied by these

    void OnAfterFrame() override;
};

// While this component is enabled, the camera's picture is shifted by so many of its widths and heights.
class SetCameraOffsets final : public engine::Component {
public:
    // An offset that was set stays, since nobody knows what was there before.
    enum class ModifierOperator { OpSet, OpAdd };
    ModifierOperator op = ModifierOperator::OpAdd;
    engine::Vector2 portrait{0}, landscape{0};
    bool autoRevert = true;

    void Trigger(bool bApply);

    void OnEnable() override { Trigger(true); }
    void OnDisable() override {
        if (autoRevert) Trigger(false);
    }

private:
    bool bLastTriggered = false;
    engine::Vector2 applied{0};
};

// While the camera is with a target, taps pass through the target's collider to the smaller things within.
class CameraHideColliderWhenActive final : public engine::Component {
public:
    engine::Ref<CameraHandlerTarget> cameraHandler;
    engine::Ref<engine::Collider> cameraHandlerCollider;

    void OnFixedStep() override;
};

// These two classes only hold values of a scene. Nothing reads them yet.
class OverrideViewSettingOnPC final : public engine::Component {
public:
    engine::Ref<GameView> gameview;
    float OverrideMaxFov = 0;
};
class DecodeCube final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> innerRot;
};

// Stands on the camera of a transition, and hides the game's screens while this component is enabled.
class MagicCutsceneFixer final : public engine::Component {
public:
    bool bCaseTransitionCamera = false;

    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Ref<engine::SceneObject> hideUI;
};

}   // namespace game
