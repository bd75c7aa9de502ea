/*
 * Turns held input into single events by counting down the time handed to Step, and finds a view's
 * neighbour in a cycle.
 */
#include "ui/navigation/rules/GamepadRules.h"

namespace Tarn::Quill::Gamepad {

using game::GameViewID;

bool TapRepeat::Step(double seconds, bool wasPressed, bool isHeld) {
    tapCooldown -= seconds;
    timeSinceLastTapDown = wasPressed ? 0 : timeSinceLastTapDown + seconds;
    if (!wasPressed && (!isHeld || tapCooldown > 0)) return false;
    // Needs the time updated above: a press gives a delay of 0.05 s, and 0.05 s later the part is
    // 1/3, so the next is 0.05 + 0.35 / 9, about 0.09 s.
    tapCooldown = GetTapDelay();
    return true;
}

double TapRepeat::GetTapDelay() const {
    constexpr double tapInitialDelayRate = 0.05, tapDelayBase = 0.4, tapInitialBonusDuration = 0.15;
    double part = std::min(timeSinceLastTapDown / tapInitialBonusDuration, 1.0);
    return std::lerp(tapInitialDelayRate, tapDelayBase, part * part);
}

std::optional<GameViewID> NextInCycle(std::span<const GameViewID> cycle, GameViewID current, int step) {
    if (cycle.empty()) return {};
    auto count = std::ssize(cycle), here = std::min(std::ranges::find(cycle, current) - cycle.begin(), count - 1);
    // The added count keeps a step back from going below 0: with 4 views, from 0 by -1, (4 + 0 -
    // 1) % 4 is 3.
    return cycle[size_t((count + here + step) % count)];
}

std::optional<DirectionRepeat::Way> DirectionRepeat::Step(double seconds, Way held) {
    constexpr double REPEAT_AFTER = 0.4, REPEAT_EVERY = 0.12;
    untilRepeat -= seconds;
    isRepeating = std::exchange(last, held) == held;
    if (held == Way() || (isRepeating && untilRepeat > 0)) return {};
    untilRepeat = isRepeating ? REPEAT_EVERY : REPEAT_AFTER;
    return held;
}

}   // namespace Tarn::Quill::Gamepad
