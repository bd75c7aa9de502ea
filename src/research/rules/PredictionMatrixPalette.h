/*
 * Holds the colours, timings and sounds of the prediction matrix in one plain struct, with a
 * shared current instance that views read through matrixPalette(). Read builds a palette from a
 * data file. Code that alters the current one writes to the fields reached through Current() and
 * then calls NotifyChanged, as plain fields tell nobody that they have changed.
 */
#pragma once

#include "core/SoundId.h"
#include "engine/base/Color.h"
#include "engine/base/Event.h"

namespace engine {
class DataFile;
}

namespace game {

// How the prediction matrix looks and sounds: content/PredictionMatrixPalette.txt.
struct PredictionMatrixPalette {
    static PredictionMatrixPalette& Current();
    static PredictionMatrixPalette Read(const engine::DataFile& file);   // what is missing is reported

    // Somebody has changed the current one: all views take their colours anew.
    void NotifyChanged() const;
    // Static, so there is one event for the program and not one for each palette. It carries no
    // arguments, so a listener has to read the palette again.
    inline static engine::Event<> OnChanged;

    engine::Color GetSectionColor(int sectionIndex, int sectionCount) const;
    engine::Color MatrixAccent() const { return GetSectionColor(1, 3); }

    engine::Color activeTierColor, activeBackground, activeFill, activeFillPulseMin, activeFillPulseMax, trackColor,
        activeCenterColor, activeIconColor, activePredictionTimeColor, activeMaximumTimeColor;
    engine::Color inactiveTierColor, inactiveBackground, inactiveFill, inactiveTrackColor, inactiveIconColor,
        inactiveTimerColor, inactiveTimerRingColor;
    engine::Color maxBoostIconColor, maxBoostBackground, maxBoostTrackColor, maxBoostPulseFrom, maxBoostPulseTo,
        maximumBoostLabelColor, maxBoostTierColor;
    engine::Color labelColor, multiplierColor, completionFlashColor, pulseColor;
    engine::Color selectedMultiplierTextColor, maximumRadialProgressColor, normalLevelProgressColor,
        maximumLevelProgressColor;
    engine::Color predictionSpeedLabelColor, predictionSpeedHighlightColor, predictionOfflineColor,
        activityInactiveTrack, activityInactiveStripe, scanColor;
    engine::Color lockedPanelColor, lockedPanelIconColor, readyPanelIconColor, lockedColor, lockedGlow, lockedFrame,
        lockedIcon, lockedWash, materializationPeak;
    engine::Color glowBlue, iconBlue;
    engine::Color primaryAction, dismissAction, popupBackground;
    // These are the values of a newly made palette, before anything else is written to it.
    float sectionGradientExtent = 0.55f, activeFillPulsePeriod = 1, completionFlashDuration = 0.6f;
    std::string completionSfxId = "Tick_Complete"_sound, processingLoopSfxId = "Quill_SFX_StartUpNoiseAndRandom"_sound;
    float processingLoopVolume = 0.5f;
};

// Gives read access only; code that edits the palette needs Current() itself.
inline const PredictionMatrixPalette& matrixPalette() { return PredictionMatrixPalette::Current(); }

}   // namespace game
