#pragma once

#include "core/BigNumber.h"

namespace game {

// The tuner's hand on the clock: the speed of the simulation, and jumps ahead. The speed is
// Constants::DEBUG_TIME_SCALE, which multiplies incomes and play time; frames and shows go on as usual.
class TuningTime {
public:
    // --- The ladder: 1 to 5, 10, 30, 60, 600, and ten times more from there on

    static BigNumber GetNextDebugTimeScale(BigNumber currentScale);
    static BigNumber GetPreviousDebugTimeScale(BigNumber currentScale);
    static void IncreaseDebugTimeScale();
    static void IncreaseDebugTimeScaleFromHotkey();   // goes straight to 600
    static void DecreaseDebugTimeScale();

    // Two of the steps up have to be confirmed by the tuner, each until it was confirmed once.
    static void TryApplyDebugTimeScale(BigNumber nextScale);
    struct Warning {
        const char *header, *body;
        std::function<void()> onYes, onDismiss;
    };
    inline static engine::Event<const Warning&> OnWarning;   // without a listener nobody is asked
    static void ForgetOpenWarnings();                        // called when the warnings' scene has gone

    static void ApplyDebugTimeScale(BigNumber newScale);   // never asks
    static void ResetTuningValues() { ApplyDebugTimeScale(1); }

    // --- Jumps, and two counters among the preferences

    static constexpr const char *SECONDS_SKIPPED = "SecondsSkipped", *IDLE_TIME = "IdleTime";
    static void SkipTime(double seconds);
    static void SavePlayerPrefsIdleTime(double additionalIdleTime);   // is written with the next flush
    // Forgets both counters, the age of the run and the time played.
    static void ResetCounters();
};

}   // namespace game
