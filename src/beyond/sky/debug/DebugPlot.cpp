#include "beyond/sky/debug/DebugPlot.h"

#include "engine/motion/Turns.h"
#include "engine/render/DebugLines.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace game {

namespace {

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, CYAN{0, 1, 1, 1};
constexpr std::array PALETTE = {Color{1, 0, 1, 1}, Color::Hex(0xffeb04), RED, BLUE, GREEN, CYAN};

}   // namespace

// -- Styles

DebugPlotStyle DebugPlotStyle::Resolve(const DebugPlotStyle& low, const DebugPlotStyle& high) {
    auto pick = [&](auto option) { return high.*option ? high.*option : low.*option; };
    using Style = DebugPlotStyle;
    return {pick(&Style::setColor),         pick(&Style::setArrowLength),    pick(&Style::setPointSize),
            pick(&Style::setDrawConnected), pick(&Style::setDrawPointBoxes), pick(&Style::setDrawRightAxis),
            pick(&Style::setDrawUpAxis),    pick(&Style::setDrawForwardAxis)};
}

int DebugPlotStyle::CalculateEntryStyle(bool box, bool right, bool up, bool forward) {
    return FlagIf(Flag_DrawBox, box) | FlagIf(Flag_DrawRight, right) | FlagIf(Flag_DrawUp, up) |
           FlagIf(Flag_DrawForward, forward);
}

int DebugPlotStyle::GetEntryStyle() const {
    return CalculateEntryStyle(setDrawPointBoxes.value_or(true), setDrawRightAxis.value_or(true),
                               setDrawUpAxis.value_or(true), setDrawForwardAxis.value_or(true));
}

// -- Samples

DebugEntry& DebugEntry::CaptureVoid() {
    bConnected = false;
    return CapturePoint(Vector3(0));
}

DebugEntry& DebugEntry::CapturePoint(const Vector3& place) {
    point = place;
    axes.reset();
    ray.reset();
    return *this;
}

DebugEntry& DebugEntry::CaptureRay(const Vector3& place, const Vector3& delta) {
    CapturePoint(place).ray = delta;
    return *this;
}

DebugEntry& DebugEntry::CaptureTR(const Vector3& place, const Quaternion& orientation) {
    CapturePoint(place).axes = orientation;
    return *this;
}

DebugEntry& DebugEntry::CaptureTransform(const SceneObject* object) {
    return object ? CaptureTR(object->WorldPosition(), object->WorldRotation()) : CaptureVoid();
}

DebugEntry& DebugEntry::SetDrawOnlyAxes(bool right, bool up, bool forward) {
    forceFlags = (forceFlags & ~DebugPlotStyle::Mask_DrawAllAxes) |
                 DebugPlotStyle::CalculateEntryStyle(false, right, up, forward);
    return *this;
}

void DebugEntry::DrawGizmos(const Vector3& translation, float arrowLength, float pointSize, const Color& color,
                            int styleFlags) const {
    int flags = styleFlags | forceFlags;
    Vector3 place = point + translation;
    if (DebugPlotStyle::CheckRequiredFlags(flags, DebugPlotStyle::Flag_DrawBox))
        DebugLines::WireCube(place, pointSize, color);
    if (ray) DebugLines::Line(place, place + *ray, color);
    auto drawAxis = [&](int flag, const Vector3& axis, const Color& own) {
        if (!axes || !DebugPlotStyle::CheckRequiredFlags(flags, flag)) return;
        DebugLines::Line(place, place + *axes * axis * arrowLength,
                         bUseBaseColorForAxes ? color : customColor.value_or(own));
    };
    drawAxis(DebugPlotStyle::Flag_DrawRight, X_AXIS, RED);
    drawAxis(DebugPlotStyle::Flag_DrawUp, Y_AXIS, GREEN);
    drawAxis(DebugPlotStyle::Flag_DrawForward, Z_AXIS, BLUE);
    if (flagEvent) DebugLines::WireSphere(place, 2 * pointSize, CYAN);
}

// -- Lines

DebugEntry& DebugRecorder::NextSample() {
    if (numSamplesToKeep) TrySubmitSample();
    return currentSample.emplace(DebugEntry{elapsedTime, elapsedTime});
}

void DebugRecorder::TrySubmitSample() {
    if (currentSample) SubmitSample();
}

void DebugRecorder::SubmitSample() {
    if (!currentSample) return LogError("submitsample: no sample!");
    currentSample->flagEvent |= std::exchange(flagEvent, false);
    debugEntries.push_back(*std::exchange(currentSample, std::nullopt));
}

void DebugRecorder::Update(float dt, float masterCooldown, float masterDuration) {
    elapsedTime += dt;
    cooldownRemaining -= dt;
    if (numSamplesToKeep) {
        TrySubmitSample();
        while (debugEntries.size() > *numSamplesToKeep) debugEntries.pop_front();
        return;
    }
    std::erase_if(debugEntries, [this](const DebugEntry& entry) { return entry.expireAtElapsed < elapsedTime; });
    if (!currentSample || (cooldownRemaining > 0 && !flagEvent)) return;
    cooldownRemaining = overrideCooldown.value_or(masterCooldown);
    currentSample->SetDuration(overrideDuration.value_or(masterDuration));
    SubmitSample();
}

void DebugRecorder::DrawGizmos(const DebugPlotStyle& masterPlotStyle, const Vector3& translation) const {
    if (!bVisible) return;
    DebugPlotStyle style = DebugPlotStyle::Resolve(masterPlotStyle, localPlotStyle);
    const DebugEntry* before = nullptr;
    for (const DebugEntry& entry : debugEntries) {
        if (entry.bConnected && style.setDrawConnected.value_or(true)) {
            if (before) DebugLines::Line(before->point + translation, entry.point + translation, masterLineColor);
            before = &entry;
        }
        entry.DrawGizmos(translation, style.setArrowLength.value_or(1), style.setPointSize.value_or(1),
                         style.setColor.value_or(masterLineColor), style.GetEntryStyle());
    }
}

void DebugRecorder::ClearPlot() {
    debugEntries.clear();
    currentSample.reset();
    flagEvent = false;
    cooldownRemaining = 0;
}

// -- Plots

DebugPlot::Line* DebugPlot::Find(int plotId) {
    auto found = std::ranges::find(lines, plotId, &Line::plotId);
    return found == lines.end() ? nullptr : &*found;
}

DebugRecorder& DebugPlot::GetRecorder(int plotId) {
    if (Line* known = Find(plotId)) return known->recorder;
    return lines.emplace_back(Line{plotId, DebugRecorder(PALETTE[lines.size() % PALETTE.size()])}).recorder;
}

void DebugPlot::OverridePlotConfig(int plotId, std::optional<float> setCooldown, std::optional<float> setDuration) {
    GetRecorder(plotId).overrideCooldown = setCooldown;
    GetRecorder(plotId).overrideDuration = setDuration;
}

void DebugPlot::RunUpdate(float dt) {
    bool isEvent = std::exchange(bEventFlag, false);
    for (Line& line : lines) {
        line.recorder.flagEvent = isEvent;
        line.recorder.Update(dt, cooldown, duration);
    }
}

void DebugPlot::EasyUpdate(float dt, float setCooldown, float setDuration, bool bSetEventFlag) {
    SetEventFlag(bSetEventFlag);
    UpdateConfigs(setCooldown, setDuration);
    RunUpdate(dt);
}

void DebugPlot::UpdateGizmos(float arrowLength, float pointSize, bool drawsConnected) {
    masterPlotStyle.setColor.reset();
    masterPlotStyle.setArrowLength = arrowLength;
    masterPlotStyle.setPointSize = pointSize;
    masterPlotStyle.setDrawConnected = drawsConnected;
}

void DebugPlot::DrawGizmos() const {
    for (const Line& line : lines) line.recorder.DrawGizmos(masterPlotStyle, useTranslation);
}

void DebugPlot::EasyDrawGizmos(float arrowLength, float pointSize, bool drawsConnected) {
    UpdateGizmos(arrowLength, pointSize, drawsConnected);
    DrawGizmos();
}

void DebugPlot::ClearPlot(int plotId) {
    if (Line* known = Find(plotId)) known->recorder.ClearPlot();
}

void DebugPlot::ClearAllPlots() {
    for (Line& line : lines) line.recorder.ClearPlot();
}

}   // namespace game
