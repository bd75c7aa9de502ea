/*
 * Keeps named series of timed, coloured points and draws them as spheres joined by lines. Plot
 * stamps a point with the shared clock and hands it to AddData, which decides whether it is
 * stored. The series, the clock and the component that currently draws them sit in one file-wide
 * recording, so points can arrive with no component present and replacing the component leaves
 * them alone. OnFrame moves the clock and the playback, then OnAfterFrame works out one playhead
 * for all plots and draws each enabled one against it.
 */
#include "beyond/sky/debug/DebugPlotV1.h"

#include "beyond/sky/debug/DebugVis.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/render/DebugLines.h"

using namespace engine;

namespace game {

namespace {

struct Recording {
    std::map<std::string, DebugPlotV1::PlotData> plots;
    bool hasBegun = false;
    float elapsed = 0, lastTime = 0;
    Ref<DebugPlotV1> drawer;
};
Lasting<Recording> recording;

}   // namespace

bool DebugPlotV1::PlotData::AddData(const Datum& point) {
    // A limit of 0 has to leave here: further down, an empty vector would satisfy size() >=
    // maxCount and erase(begin()) would have nothing to erase.
    if (bFrozen || maxCount == 0) return false;
    if (bRejectRepeat && !data.empty() && AreAlike(data.back().color, point.color) &&
        glm::distance(data.back().position, point.position) < 1e-5f) {
        // The result tells whether the end time grew. With an old end of 2.0, a repeat at 2.5
        // stores 2.5 and returns true; a second one at 2.5 returns false.
        return std::exchange(data.back().endTime, std::max(data.back().endTime, point.endTime)) < point.endTime;
    }
    if (data.size() >= maxCount) data.erase(data.begin());
    data.push_back(point);
    return true;
}

void DebugPlotV1::Plot(const std::string& name, const Vector3& position, const Color& color) {
    // The clock stands at 0 until this is set, so the first point gets time 0.
    recording->hasBegun = true;
    float now = recording->elapsed;
    if (recording->plots[name].AddData({position, color, now, now})) recording->lastTime = now;
}

DebugPlotV1::PlotData* DebugPlotV1::GetPlot(const std::string& name, bool bCreate) {
    return bCreate || recording->plots.contains(name) ? &recording->plots[name] : nullptr;
}

// A plot is visible by default, so only hiding has to create an unknown one; otherwise points
// added later under that name would show.
void DebugPlotV1::SetPlotVisible(const std::string& name, bool isVisible) {
    if (PlotData* plot = GetPlot(name, !isVisible)) plot->bEnabled = isVisible;
}

void DebugPlotV1::SetPlotRejectsRepeats(const std::string& name, bool rejects) {
    if (PlotData* plot = GetPlot(name, rejects)) plot->bRejectRepeat = rejects;
}

void DebugPlotV1::Editor_ClearPlots() {
    for (auto& [name, plot] : recording->plots) plot.Clear();
}

void DebugPlotV1::Editor_ToggleAllFreezes() {
    for (auto& [name, plot] : recording->plots) plot.bFrozen = !plot.bFrozen;
}

void DebugPlotV1::OnCreate() {
    // The exchange names this component as the drawer before the earlier one is destroyed.
    if (Ref<DebugPlotV1> earlier = std::exchange(recording->drawer, this)) Destroy(*earlier);
    if (dontDestroyOnLoad) object().KeepAcrossScenes();
}

void DebugPlotV1::OnFrame() {
    auto seconds = float(clocks().RealDeltaTime());
    if (recording->hasBegun) recording->elapsed += seconds;
    if (!animatePlots || !playAnimation) return;
    // With a duration of 5, 5.2 wraps to 0.2. After a very long frame 12 becomes 7, which the
    // clamp holds at 5 until the next frame wraps it.
    animationElapsed += seconds;
    if (animationElapsed > animationDuration)
        animationElapsed = glm::clamp(animationElapsed - animationDuration, 0.f, animationDuration);
}

float DebugPlotV1::Playhead() const {
    // Starting from lastTime gives an empty range if no enabled plot has points. Otherwise the
    // front of each plot is enough, as its oldest point comes first.
    float first = recording->lastTime;
    for (const auto& [name, plot] : recording->plots) {
        if (plot.bEnabled && !plot.data.empty()) first = std::min(first, plot.data.front().startTime);
    }
    // The order of arguments matters: 0 / 0 is NaN, and std::min returns its first argument when
    // the comparison fails.
    float played = std::min(1.f, animationElapsed / animationDuration);   // 1 also when the duration is 0
    return glm::mix(first, recording->lastTime, forceU != 0 ? forceU : played);
}

void DebugPlotV1::OnAfterFrame() {
    if (!drawPlots) return;
    float playhead = Playhead();
    for (const auto& [name, plot] : recording->plots) {
        // Draw dereferences the nearest point, so it must not get an empty plot.
        if (plot.bEnabled && !plot.data.empty()) Draw(plot, playhead);
    }
}

void DebugPlotV1::Draw(const PlotData& plot, float playhead) const {
    // Seconds between the playhead and the point's time span, 0 inside it. For a span of 3 to 4
    // and a playhead at 4.05 this is 0.05; with the default settings closeness is then 0.5 and the
    // fade factor 0.625.
    auto away = [=](const Datum& point) {
        return std::max({point.startTime - playhead, playhead - point.endTime, 0.f});
    };
    const Datum* before = nullptr;
    for (const Datum& point : plot.data) {
        float closeness = std::max(1 - away(point) / uMaxDiff, 0.f);
        Color color = point.color.Faded(animatePlots ? glm::mix(minAlpha, maxAlpha, closeness) : 1);
        DebugLines::WireSphere(point.position, 1, color);
        if (before && plot.bDrawLines) DebugLines::Line(before->position, point.position, color);
        before = &point;
    }
    if (!animatePlots) return;
    // If several points are equally near, min_element takes the first, which is the oldest.
    const Datum& nearest = *std::ranges::min_element(plot.data, {}, away);
    DebugLines::Line(nearest.position, nearest.position + Vector3(0, tickSize, 0), nearest.color);
}

}   // namespace game
