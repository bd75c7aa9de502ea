#pragma once

#include "engine/canvas/Pointers.h"
#include "ui/UIManager.h"

namespace engine {
class Animator;
}

namespace game {

// The reusable rocket; the component sits on the ship. A tap launches it, and it comes back to land. Twenty taps on its
// way up blow it apart. Its flight is the clip "liftoff" of its launch site.
class FutureSpaceTrigger final : public engine::Component, public engine::PointerClickHandler {
public:
    static void Build(engine::SceneObject& site);

    static constexpr int RequiredTaps = 20;
    // Seconds into the flight.
    static constexpr double takeoffTime = 61 / 60.0, boosterSeparationTime = 5.8, apexTime = 512 / 60.0,
                            touchdownTime = 1043 / 60.0;
    static constexpr double SeparationDelay = 1;

    void LaunchForUnlock();   // the flight that shows that the rocket was just bought
    bool IsParked() const;

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnDisable() override;

private:
    double TimeInFlight() const;
    void Park();
    void Flash();
    engine::Routine Explode(InputHold input);

    engine::Ref<engine::Animator> siteAnimator;
    int ascentTaps = 0;
    std::optional<InputHold> queuedExplosion;
    engine::RoutineHandle explosionSequence;
    engine::Tween flashing;
};

}   // namespace game
