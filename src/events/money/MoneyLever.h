#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"

namespace game {

class MoneyTapSpawner;

// The arm at a machine's side. Dragged down while the machine is full, it starts a deposit; before that it hardly
// gives. Angles are degrees from upright towards the player.
class MoneyLever final : public engine::Component,
                         public engine::BeginDragHandler,
                         public engine::DragHandler,
                         public engine::EndDragHandler {
public:
    static constexpr float minRot = 20, lockedMaxRot = 30, triggerRot = 140, maxRot = 160;
    static constexpr float sensitivity = 1;   // degrees for a pixel

    engine::Ref<MoneyTapSpawner> spawner;
    engine::Ref<engine::SceneObject> pivot;
    bool isTriggering = false;   // this pull has started a deposit

    float GetMaxRot() const;
    void ResetLever(engine::Duration dur, engine::Duration delay);   // lets the lever rise from the bottom

    void OnCreate() override { SetAngle(minRot); }
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent&) override { LetGo(); }
    void OnDisable() override;

    // --- For tests and tools

    float Angle() const { return angle; }

private:
    void SetAngle(float degrees);
    void LetGo();

    float angle = minRot, startRotX = 0, startY = 0;
    engine::Tween rising;
};

}   // namespace game
