#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"

namespace game {

// The part of the sky that shooting stars cross, always in front of the camera. No star comes while its view is hidden.
class StarLane final : public engine::Component {
public:
    static StarLane& AddTo(engine::SceneObject& view);
    void SpawnShootingStar();

    void OnCreate() override;
    void OnAfterFrame() override;
};

// Flies along its parent's x axis, bending ever more, for half a minute.
class ShootingStarMovement : public engine::Component {
public:
    engine::Vector3 curveRate{0};
    void OnFrame() override;

private:
    float elapsed = 0;
};

// A shooting star that can be caught. It is pressed by "shooting star".
class ADShootingStar final : public ShootingStarMovement, public engine::PointerClickHandler {
public:
    static void ShowPanel();
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    bool isCaught = false;
};

// Shows the seconds and the taps of the boost that a caught star gives.
class UIBoostDisplay final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& hudContents);
    void OnFrame() override;

private:
    engine::Ref<engine::Label> txt;
};

}   // namespace game
