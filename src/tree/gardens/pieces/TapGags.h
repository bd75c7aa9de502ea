#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"
#include "presentation/effects/motion/AnimationTrigger.h"
#include "ui/UIManager.h"

namespace engine {
class Animator;
}

// Figures that answer a tap.
namespace game {

class CameraHandlerTarget;

// A man lights a rocket, and the camera follows the rocket up. The events of the man's clip "show" are the steps.
class FireworkGuy final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<CameraHandlerTarget> rocket, guy;
    engine::Ref<engine::SceneObject> sparks, trail, explosion;

    void StartSparks();
    void StartTrail() const;
    void LookAtRocket() const;
    void Explode() const;
    void LookAtGuy();
    void RestoreRocket();

    void OnCreate() override;
    void OnDisable() override { RestoreRocket(); }
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Ref<CameraHandlerTarget> watched;   // what the camera showed at the last tap
    InputHold input;
    HudHold hud;
};

// A knight who takes five blows without a word, and loses his arm at the sixth.
class FleshWoundTrigger final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::Animator> animator;
    std::string clip;   // the sound of the falling arm

    void OnPointerClick(engine::PointerEvent& event) override;

private:
    int touchCount = 0;
};

// An ape that chatters when it is tapped, and one time in eight strikes a pose, which is worth an achievement.
class TiggerZurAnimation final : public AnimationTrigger, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent& event) override;
};

}   // namespace game
