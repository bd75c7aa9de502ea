#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "hunts/rules/Hunt.h"

namespace game {

// An egg, a ghost or a gift. The thing is in its place until the player finds it by a tap. All that follows the tap is
// only show.
class HiddenThing : public engine::Component, public engine::PointerClickHandler {
public:
    // The thing's object is one unit large, with the origin in its middle.
    void Init(Hunt& ofHunt, const HidingPlace& where);

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnEnable() override { CheckVisibleState(); }
    void OnDisable() override;

protected:
    virtual engine::Routine Idle();   // the thing bobs
    virtual engine::Routine Collect(Hunt::Find find) = 0;
    void LookClosely();   // the camera comes closer, where the view allows it

    Hunt* hunt = nullptr;
    const HidingPlace* place = nullptr;
    engine::Ref<engine::SceneObject> body, figure;   // the body moves, and holds the figure

private:
    void CheckVisibleState();
    void StopMoving();
    engine::Routine ShowFind(Hunt::Find find);

    engine::RoutineHandle moving;
    bool isCollecting = false;
};

// An egg: it wiggles and hops. When it is found, it shakes, glows, rises and dissolves.
class EasterEggHuntObjectController final : public HiddenThing {
    engine::Routine Idle() override;
    engine::Routine Collect(Hunt::Find find) override;

    engine::Tween Tilt(float degrees, engine::Duration time) const;
    engine::Tween Hop(float height, engine::Duration timeUp) const;
    void DoIdleWiggle() const;
    engine::Routine DoCollectWiggle() const;
    void DoCollectGlowAndRise() const;
};

// A ghost: when it is found, it stands still, calls once and vanishes in a puff.
class Halloween_Object_Controller final : public HiddenThing {
public:
    void ChangeMatAlpha(float value) const;   // gives the ghost a rim of light; 0 for no rim

private:
    engine::Routine Collect(Hunt::Find find) override;
};

// A gift: when it is found, it vanishes at once, and a panel says what was in it.
class Christmas_Object_Controller final : public HiddenThing {
    engine::Routine Collect(Hunt::Find find) override;
};

// The sign that tells of the gifts.
class Christmas_Event_Info final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent& event) override;
};

}   // namespace game
