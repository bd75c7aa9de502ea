/*
 * Holds the colours, times and sounds of the prediction matrix, as read from a text file. Read
 * fills a palette line by line, with a table that ties the name of each colour to its member and
 * its default. Current reads the file at its first call and then hands out the same palette each
 * time. Whoever changes that palette calls NotifyChanged afterwards to tell the listeners, and
 * GetSectionColor derives the shades of the sections from two of the colours.
 */
#include "research/rules/PredictionMatrixPalette.h"

#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

using Palette = PredictionMatrixPalette;

namespace {

// The last column is for a palette whose file lacks the line.
constexpr std::tuple<std::string_view, Color Palette::*, Color> COLORS[] = {
    {"activeTierColor", &Palette::activeTierColor, {0.5280471f, 0.6968431f, 0.7758824f, 1}},
    {"activeBackground", &Palette::activeBackground, {0.804558f, 0.914655f, 0.957f, 1}},
    {"activeFill", &Palette::activeFill, {0.9f, 0.9f, 0.9f, 1}},
    {"activeFillPulseMin", &Palette::activeFillPulseMin, {0.9f, 0.9f, 0.9f, 1}},
    {"activeFillPulseMax", &Palette::activeFillPulseMax, {1, 1, 1, 1}},
    {"trackColor", &Palette::trackColor, {0.372549f, 0.509804f, 0.5529412f, 0.6784314f}},
    {"activeCenterColor", &Palette::activeCenterColor, {0.131353f, 0.5475333f, 0.9176471f, 1}},
    {"activeIconColor", &Palette::activeIconColor, {0.84434f, 1, 0.992925f, 1}},
    {"activePredictionTimeColor", &Palette::activePredictionTimeColor, {0.4230559f, 0.6068074f, 0.688f, 1}},
    {"activeMaximumTimeColor", &Palette::activeMaximumTimeColor, {0.4235294f, 0.6078432f, 0.6862745f, 1}},
    {"inactiveTierColor", &Palette::inactiveTierColor, {0.5280471f, 0.6968431f, 0.7758824f, 1}},
    {"inactiveBackground", &Palette::inactiveBackground, {0.748f, 0.821667f, 0.85f, 1}},
    {"inactiveFill", &Palette::inactiveFill, {0.4762824f, 0.6262549f, 0.6958824f, 1}},
    {"inactiveTrackColor", &Palette::inactiveTrackColor, {0.316282f, 0.5086074f, 0.5876476f, 0.18f}},
    {"inactiveIconColor", &Palette::inactiveIconColor, {0.316282f, 0.5039022f, 0.5876476f, 0.262745f}},
    {"inactiveTimerColor", &Palette::inactiveTimerColor, {0.6362824f, 0.7297843f, 0.7664706f, 1}},
    {"inactiveTimerRingColor", &Palette::inactiveTimerRingColor, {0.6080471f, 0.7250784f, 0.7241176f, 1}},
    {"maxBoostIconColor", &Palette::maxBoostIconColor, {0.460512f, 0.5667793f, 0.624f, 0.5960785f}},
    {"maxBoostBackground", &Palette::maxBoostBackground, {0.859f, 0.859f, 0.859f, 1}},
    {"maxBoostTrackColor", &Palette::maxBoostTrackColor, {0.682353f, 0.682353f, 0.682353f, 1}},
    {"maxBoostPulseFrom", &Palette::maxBoostPulseFrom, {0.8078431f, 0.8901961f, 0.9215686f, 1}},
    {"maxBoostPulseTo", &Palette::maxBoostPulseTo, {1, 1, 1, 1}},
    {"maximumBoostLabelColor", &Palette::maximumBoostLabelColor, {0.9292453f, 0.9800435f, 1, 1}},
    {"maxBoostTierColor", &Palette::maxBoostTierColor, {0.9292453f, 0.9800435f, 1, 1}},
    {"labelColor", &Palette::labelColor, {0.316282f, 0.5039022f, 0.5876476f, 1}},
    {"multiplierColor", &Palette::multiplierColor, {0.1383184f, 0.4016154f, 0.5188f, 1}},
    {"completionFlashColor", &Palette::completionFlashColor, {0.55f, 1, 0.86f, 1}},
    {"pulseColor", &Palette::pulseColor, {0.55f, 1, 0.86f, 1}},
    {"selectedMultiplierTextColor", &Palette::selectedMultiplierTextColor, {0.145098f, 0.2352941f, 0.2705882f, 1}},
    {"maximumRadialProgressColor", &Palette::maximumRadialProgressColor, {0.4666667f, 0.8352941f, 0.6f, 1}},
    {"normalLevelProgressColor", &Palette::normalLevelProgressColor, {0.4196078f, 0.5137255f, 0.5647059f, 1}},
    {"maximumLevelProgressColor", &Palette::maximumLevelProgressColor, {0.3803922f, 0.7607843f, 0.5176471f, 1}},
    {"predictionSpeedLabelColor", &Palette::predictionSpeedLabelColor, {0.427451f, 0.5372549f, 0.572549f, 1}},
    {"predictionSpeedHighlightColor", &Palette::predictionSpeedHighlightColor, {0.1607843f, 0.7333333f, 0.7294118f, 1}},
    {"predictionOfflineColor", &Palette::predictionOfflineColor, {0.7058824f, 0.6117647f, 0.6117647f, 1}},
    {"activityInactiveTrack", &Palette::activityInactiveTrack, {0.372549f, 0.4313726f, 0.4588235f, 1}},
    {"activityInactiveStripe", &Palette::activityInactiveStripe, {0.5019608f, 0.5450981f, 0.5647059f, 1}},
    {"scanColor", &Palette::scanColor, {0.72f, 0.94f, 1, 0.8f}},
    {"lockedPanelColor", &Palette::lockedPanelColor, {0.3839139f, 0.4340485f, 0.4656056f, 1}},
    {"lockedPanelIconColor", &Palette::lockedPanelIconColor, {0.8f, 0.8f, 0.8f, 1}},
    {"readyPanelIconColor", &Palette::readyPanelIconColor, {1, 1, 1, 1}},
    {"lockedColor", &Palette::lockedColor, {0.16f, 0.17f, 0.19f, 1}},
    {"lockedGlow", &Palette::lockedGlow, {0.72f, 0.76f, 0.8f, 0.32f}},
    {"lockedFrame", &Palette::lockedFrame, {0.82f, 0.84f, 0.86f, 1}},
    {"lockedIcon", &Palette::lockedIcon, {0.76f, 0.78f, 0.8f, 0.96f}},
    {"lockedWash", &Palette::lockedWash, {0.11f, 0.12f, 0.14f, 0.24f}},
    {"materializationPeak", &Palette::materializationPeak, {1, 1, 1, 1}},
    {"glowBlue", &Palette::glowBlue, {0, 0.3939939f, 1, 1}},
    {"iconBlue", &Palette::iconBlue, {0.514151f, 0.7956498f, 1, 1}},
    {"primaryAction", &Palette::primaryAction, {0.2352941f, 0.4941176f, 0.6f, 1}},
    {"dismissAction", &Palette::dismissAction, {0.1764706f, 0.1764706f, 0.1960784f, 1}},
    {"popupBackground", &Palette::popupBackground, {0.6784314f, 0.7607843f, 0.7882353f, 1}},
};

}   // namespace

Palette& Palette::Current() {
    // The reference is to one shared object that can be changed, so a new value is seen by all who
    // ask again. The file is not read a second time.
    static Palette current = Read(DataFile::Load(ContentFolder() / "PredictionMatrixPalette.txt"));
    return current;
}

Palette Palette::Read(const DataFile& file) {
    // The first line with the name counts, and later ones with the same name are ignored. A
    // missing line is logged and leaves the value alone, so an incomplete file still gives a
    // usable palette.
    auto read = [&](std::string_view name, const auto& take) {
        auto line = std::ranges::find(file, name, &DataNode::Key);
        if (line == file.end()) LogError("The palette of the prediction matrix lacks \"{}\"", name);
        else take(*line);
    };
    Palette palette;
    for (const auto& [name, member, byDefault] : COLORS) {
        // The default goes in before the file is asked, so it remains both when the line is
        // missing and when its colour cannot be parsed.
        palette.*member = byDefault;
        // The lambda keeps a reference to the member inside the local palette. That works because
        // read calls it at once and does not store it.
        read(name, [&color = palette.*member](const DataNode& line) {
            if (auto parsed = Color::Parse(line.Word(1))) color = *parsed;
            else line.Report("that is no colour");
        });
    }
    // These two make a reader for a given member, to be passed to read. There is no table of
    // defaults for numbers and words: without a line they keep the value that the palette was
    // constructed with.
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
    // Palettes are told apart by address, not by content. A copy, or a palette that Read has just
    // made, can be changed and announced without raising the event for the one in use.
    if (this == &Current()) OnChanged.Raise();
}

Color Palette::GetSectionColor(int sectionIndex, int sectionCount) const {
    // A single section has no gradient, and this also keeps the division below from having a
    // divisor of 0.
    if (sectionCount < 2) return glowBlue;
    // The sections are spread evenly from 0 to 1: the third of five has index 2 and lies at 2 / 4
    // = 0.5. An index outside the range gets the colour of the nearest end.
    float place = std::clamp(float(sectionIndex) / float(sectionCount - 1), 0.f, 1.f);
    // The extent sets how far the last section goes towards iconBlue. With 0.8, the section at 0.5
    // is mixed at 0.4 and the last one at 0.8. The extent can come from the file, so the product
    // is clamped again in case it exceeds 1 or is negative.
    return Mix(glowBlue, iconBlue, std::clamp(place * sectionGradientExtent, 0.f, 1.f));
}

}   // namespace game
