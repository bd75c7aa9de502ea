/*
 * Measures real frame times and shows them in two texts: an average with its rate, and a short
 * line with the frame time, the worst sample and the tree's work. Both counters take a sample each
 * frame but renew their average less often. PerformanceOverlay sets up the second counter and
 * gives it a callback, through which the tree's counts reach the line.
 */
#include "debug/tools/FrameCounters.h"

#include "debug/menu/DebugMenu.h"
#include "debug/menu/DebugWidgets.h"
#include "engine/system/Application.h"
#include "tree/nodes/ItemTree.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

// Figures are counted in tenths, so this is 999.9, the highest that is shown.
constexpr int TOP_INDEX = 9999;

// Cuts a number to two decimals, without rounding.
double Hundredths(double value) { return std::floor(value * 100 + 1e-6) / 100; }

// Writes a figure with one decimal: 16.67 becomes index 167 and "16.7ms", while 1200 is held at
// the top and becomes "999.9ms+".
void AppendFigure(std::string& line, double value, std::string_view unit) {
    int index = FpsToText::GetMSIndex(value);
    fmt::format_to(std::back_inserter(line), "{}{}.{}{}{}", line.empty() ? "" : " ", index / 10, index % 10, unit,
                   index == TOP_INDEX ? "+" : "");
}

}   // namespace

void FPSCounter::OnStart() {
    if (FPSCounterText) return;
    LogError("FPSCounter: no textbox, aborting.");
    // Once disabled, the component no longer reaches CountFrame(), which uses the text without a
    // test.
    SetEnabled(false);
}

void FPSCounter::OnFrame() { CountFrame(clocks().RealDeltaTime()); }

void FPSCounter::CountFrame(double seconds) {
    samples.Add(seconds);
    if (++frameCounter < updateEveryNFrames) return;
    frameCounter = 0;
    text.clear();
    fmt::format_to(std::back_inserter(text), "AVE:\n\tDT: {:.2f}ms\n\tFPS: {:.2f}FPS\n",
                   Hundredths(samples.Average() * 1000), Hundredths(1 / samples.Average()));
    FPSCounterText->SetText(text);
}

void FpsToText::SetAdvancedMode(AdvancedModes mode, bool advancedOnly) {
    whichAdvancedMode = mode;
    // With no advanced figure to show, the wish for it alone is dropped; the line would otherwise
    // have no figure at all.
    onlyAdvancedMode = advancedOnly && mode != AdvancedModes::None;
}

int FpsToText::GetMSIndex(double milliseconds) {
    // The limit is applied before the conversion, so a huge value can't overflow the int. Zero,
    // negative values and NaN give 0.
    return milliseconds > 0 ? int(std::min<double>(std::nearbyint(milliseconds * 10), TOP_INDEX)) : 0;
}

void FpsToText::OnStart() {
    std::error_code error;
    // The file's presence is enough; it isn't read. A file that is merely absent leaves `error`
    // clear.
    if (exists(application().dataFolder / "useframetime.file", error)) {
        LogInfo("useframetime.file found, forcing frametime mode!");
        useFrameTimeMode = true;
    }
    if (error) LogError("error looking for frametime.file: {}", error.message());
    if (!TargetText) SetEnabled(false);
}

void FpsToText::OnFrame() { CountFrame(clocks().RealDeltaTime()); }

void FpsToText::CountFrame(double seconds) {
    samples.Add(seconds);
    if (++textUpdateIndex >= UpdateTextEvery) {
        textUpdateIndex = 0;
        if (!onlyAdvancedMode) fps = 1 / samples.Average();
    }
    line.clear();
    // Until the first average is ready `fps` may still be zero, which must not be divided by. A
    // rate of 50 is shown as 20.0ms in frame time mode.
    if (!onlyAdvancedMode && fps > 0)
        AppendFigure(line, useFrameTimeMode ? 1000 / fps : fps, useFrameTimeMode ? "ms" : "");
    // Unlike the average, this is renewed each frame.
    if (whichAdvancedMode == AdvancedModes::WorstSample) AppendFigure(line, samples.Worst() * 1000, "ms");
    // The callback gets the line itself, with a space added, and appends to it.
    if (extraDebugInfo) extraDebugInfo(line += ' ');
    TargetText->SetText(line);

    double rate = fps + 1e-3;   // sixty frames of 1/60 s don't add up to a second exactly
    // The lower limit has to be tested first, as a bad rate would otherwise count as okay.
    if (UseColors) TargetText->SetColor(rate < BadBelow ? Bad : rate < OkayBelow ? Okay : Good);
}

SceneObject& PerformanceOverlay::AddTo(SceneObject& parent) {
    BuildScope building;
    SceneObject& screen = AddWindowCanvas(parent.AddChild("frame counters"), DebugMenu::CANVAS_ORDER + 10).object();
    // The overlay lies above the debug menu and must not catch its clicks.
    screen.Get<Canvas>()->takesPointers = false;
    SceneObject& backdrop = Look::AddColumn(screen, "backdrop", 2);
    RectOf(backdrop).PlaceAt(BOTTOM_RIGHT, {-6, 6}, {270, 84});
    backdrop.Add<Image>().SetStyle({.top = BLACK.WithAlpha(0.7f), .bottom = BLACK.WithAlpha(0.7f), .radius = 6});
    backdrop.Get<VerticalLayout>()->SetPadding(Margins::All(8));

    SceneObject& line = DebugLook::AddLine(backdrop).object();
    line.Add<FpsToText>().TargetText = line.Get<Label>();
    // Has to share the object with the FpsToText, which its OnStart() looks up there.
    line.Add<PerformanceOverlay>();
    Label& average = DebugLook::AddLine(backdrop, Look::TEXT);
    average.object().Add<FPSCounter>().FPSCounterText = average;
    return screen;
}

void PerformanceOverlay::OnStart() {
    FpsToText& counter = *Get<FpsToText>();
    counter.SetUseFrameTimeMode(true);
    counter.SetAdvancedMode(FpsToText::AdvancedModes::WorstSample, false);
    counter.SetExtraDebugInfo([this](std::string& line) {
        // `work.visible` isn't reset here, so it is shown as 0 when no work was counted for the
        // frame.
        fmt::format_to(std::back_inserter(line), "|V={}, U={}, F={}", frameWork > 0 ? ItemTree::work.visible : 0,
                       frameWork, fixedWork);
    });
    // Drops what was counted before the overlay started, so that it doesn't swell the first
    // figures.
    ItemTree::work.frames = ItemTree::work.refreshes = 0;
}

// Reads and clears in one step, so the figure covers the work since the last frame.
void PerformanceOverlay::OnFrame() { frameWork = int(std::exchange(ItemTree::work.frames, 0)); }
// Frames without a fixed step between them go on showing the last step's figure.
void PerformanceOverlay::OnFixedStep() { fixedWork = int(std::exchange(ItemTree::work.refreshes, 0)); }

}   // namespace game
