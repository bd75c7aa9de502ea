#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// A running track on which an augmented human laps a plain one. Taps cheer the plain one on, and the cheer wears off;
// the secret is to catch up with the other.
class FutureLifeTrigger final : public engine::Component, public engine::PointerClickHandler {
public:
    static void Build(engine::SceneObject& object);

    // Paces are in laps a minute.
    static constexpr float STARTING_PACE = 5, AUGMENTED_PACE = 10, MAX_PACE = 22;
    static constexpr float PACE_OF_A_TAP = 1;
    static constexpr float DECAY = 2;   // the cheer of so many taps wears off in a second
    static constexpr float MAX_ANIM_SPEED = 2;

    float Pace() const { return human.pace; }

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFrame() override;

private:
    struct Runner {
        float pace, radius, lap;   // lap: how far round, from 0 to 1
        engine::Ref<engine::SceneObject> body{};

        void Run(float seconds);
    };

    Runner human{STARTING_PACE, 1, 0}, augmented{AUGMENTED_PACE, 1.3f, 0.5f};
    bool clickedThisFrame = false;
};

}   // namespace game
