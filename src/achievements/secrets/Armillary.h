#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// One ring of the armillary sphere. A tap spins it for a while.
class Armillary final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::SceneObject> piece1, piece2;   // the second turns inside the first
    engine::Duration spinDuration = engine::Duration::Seconds(4);
    float angleRotate = 720;

    bool inClickedState() const { return spinning.IsRunning(); }
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Tween spinning;
};

// The whole armillary sphere. Its secret is to have all rings spin at once.
class ArmillaryTrigger final : public engine::Component {
public:
    static void Build(engine::SceneObject& object);
    void OnArmillaryUpdate();
};

}   // namespace game
