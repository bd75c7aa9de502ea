#include "research/rules/PredictionMatrixPalette.h"

#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

using Palette = PredictionMatrixPalette;

namespace {

constexpr std::pair<std::string_view, Color Palette::*> COLORS[] = {
    {"activeTierColor", &Palette::activeTierColor},
    {"activeBackground", &Palette::activeBackground},
    {"activeFill", &Palette::activeFill},
    {"activeFillPulseMin", &Palette::activeFillPulseMin},
    {"activeFillPulseMax", &Palette::activeFillPulseMax},
    {"trackColor", &Palette::trackColor},
    {"activeCenterColor", &Palette::activeCenterColor},
    {"activeIconColor", &Palette::activeIconColor},
    {"activePredictionTimeColor", &Palette::activePredictionTimeColor},
    {"activeMaximumTimeColor", &Palette::activeMaximumTimeColor},
    {"inactiveTierColor", &Palette::inactiveTierColor},
    {"inactiveBackground", &Palette::inactiveBackground},
    {"inactiveFill", &Palette::inactiveFill},
    {"inactiveTrackColor", &Palette::inactiveTrackColor},
    {"inactiveIconColor", &Palette::inactiveIconColor},
    {"inactiveTimerColor", &Palette::inactiveTimerColor},
    {"inactiveTimerRingColor", &Palette::inactiveTimerRingColor},
    {"maxBoostIconColor", &Palette::maxBoostIconColor},
    {"maxBoostBackground", &Palette::maxBoostBackground},
    {"maxBoostTrackColor", &Palette::maxBoostTrackColor},
    {"maxBoostPulseFrom", &Palette::maxBoostPulseFrom},
    {"maxBoostPulseTo", &Palette::maxBoostPulseTo},
    {"maximumBoostLabelColor", &Palette::maximumBoostLabelColor},
    {"maxBoostTierColor", &Palette::maxBoostTierColor},
    {"labelColor", &Palette::labelColor},
    {"multiplierColor", &Palette::multiplierColor},
    {"completionFlashColor", &Palette::completionFlashColor},
    {"pulseColor", &Palette::pulseColor},
    {"selectedMultiplierTextColor", &Palette::selectedMultiplierTextColor},
    {"maximumRadialProgressColor", &Palette::maximumRadialProgressColor},
    {"normalLevelProgressColor", &Palette::normalLevelProgressColor},
    {"maximumLevelProgressColor", &Palette::maximumLevelProgressColor},
    {"predictionSpeedLabelColor", &Palette::predictionSpeedLabelColor},
    {"predictionSpeedHighlightColor", &Palette::predictionSpeedHighlightColor},
    {"predictionOfflineColor", &Palette::predictionOfflineColor},
    {"activityInactiveTrack", &Palette::activityInactiveTrack},
    {"activityInactiveStripe", &Palette::activityInactiveStripe},
    {"scanColor", &Palette::scanColor},
    {"lockedPanelColor", &Palette::lockedPanelColor},
    {"lockedPanelIconColor", &Palette::lockedPanelIconColor},
    {"readyPanelIconColor", &Palette::readyPanelIconColor},
    {"lockedColor", &Palette::lockedColor},
    {"lockedGlow", &Palette::lockedGlow},
    {"lockedFrame", &Palette::lockedFrame},
    {"lockedIcon", &Palette::lockedIcon},
    {"lockedWash", &Palette::lockedWash},
    {"materializationPeak", &Palette::materializationPeak},
    {"glowBlue", &Palette::glowBlue},
    {"iconBlue", &Palette::iconBlue},
    {"primaryAction", &Palette::primaryAction},
    {"dismissAction", &Palette::dismissAction},
    {"popupBackground", &Palette::popupBackground},
};

}   // namespace

Palette& Palette::Current() {
    static Palette current = Read(DataFile::Load(ContentFolder() / "PredictionMatrixPalette.txt"));
    return current;
}

Palette Palette::Read(const DataFile& file) {
    auto read = [&](std::string_view name, const auto& take) {
        auto line = std::ranges::find(file, name, &DataNode::Key);
        if (line == file.end()) LogError("The palette of the prediction matrix lacks \"{}\"", name);
        else take(*line);
    };
    Palette palette;
    for (auto [name, member] : COLORS) {
        read(name, [&color = palette.*member](const DataNode& line) {
            if (auto parsed = Color::Parse(line.Word(1))) color = *parsed;
            else line.Report("that is no colour");
        });
    }
    auto number = [](float& value) { return [&value](const DataNode& line) { value = float(line.Number(1)); }; };
    auto word = [](std::string& value) { return [&value](const DataNode& line) { value = line.Word(1); }; };
    read("sectionGradientExtent", number(palette.sectionGradientExtent));
    read("activeFillPulsePeriod", number(palette.activeFillPulsePeriod));
    read("completionFlashDuration", number(palette.completionFlashDuration));
    read("processingLoopVolume", number(palette.processingLoopVolume));
    read("completionSfxId", word(palette.completionSfxId));
    read("processingLoopSfxId", word(palette.processingLoopSfxId));
    return palette;
}

void Palette::NotifyChanged() const {
    if (this == &Current()) OnChanged.Raise();
}

Color Palette::GetSectionColor(int sectionIndex, int sectionCount) const {
    if (sectionCount < 2) return glowBlue;
    float place = std::clamp(float(sectionIndex) / float(sectionCount - 1), 0.f, 1.f);
    return Mix(glowBlue, iconBlue, std::clamp(place * sectionGradientExtent, 0.f, 1.f));
}

}   // namespace game
