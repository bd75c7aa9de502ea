#pragma once

namespace game {

// The cycle of the buyers: they travel, if any of them has somewhere new to go, and then they buy.
class AutomationTick {
public:
    double tickProgress = 0;   // seconds
    bool nanobotTargetsChanged = false;

    double GetBuyTravelDurationSeconds() const;   // how long the buyers travel in this cycle
    double tickDuration() const;

    bool IsInBuyPhase() const { return tickProgress >= GetBuyTravelDurationSeconds(); }
    float GetBuyPhaseFillProgress() const;   // from 0 to 1

    // True when a cycle has ended. What is left over counts for the next.
    bool Advance(double seconds);

    // --- Called by nobody today

    float GetTickFillProgress() const { return float(tickProgress / tickDuration()); }
    double GetTickFillProgressText() const { return tickDuration() - tickProgress; }
    static void TriggerTick();   // makes a pass at once
};

}   // namespace game
