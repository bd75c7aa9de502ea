#pragma once

#include "core/GameViewID.h"

namespace Tarn::Quill::Gamepad {

// Decides when a held button taps: at once, then quickly a few times, and from then on every 0.4 s.
class TapRepeat {
public:
    // Call it in every frame. It returns whether a tap is due now.
    bool Step(double seconds, bool wasPressed, bool isHeld);

private:
    double GetTapDelay() const;

    double timeSinceLastTapDown = INFINITY, tapCooldown = 0;
};

// The view that lies `step` places further in a cycle. A view outside the cycle counts as the cycle's last. Null for an
// empty cycle.
std::optional<game::GameViewID> NextInCycle(std::span<const game::GameViewID> cycle, game::GameViewID current,
                                            int step);

// A held direction counts again after 0.4 s, and then every 0.12 s, as on a keyboard.
class DirectionRepeat {
public:
    struct Way {
        int x = 0, y = 0;   // y upwards
        bool operator==(const Way&) const = default;
    };
    std::optional<Way> Step(double seconds, Way held);
    bool IsRepeating() const { return isRepeating; }   // the player holds the direction of the step before

private:
    Way last;
    double untilRepeat = 0;
    bool isRepeating = false;
};

}   // namespace Tarn::Quill::Gamepad
