#pragma once

#include <deque>

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {
class SceneObject;
}

namespace game {

// How a plot is drawn. A missing value comes from the style of lower priority; if no style has it, it is on, or 1.
struct DebugPlotStyle {
    static constexpr int Flag_DrawBox = 1, Flag_DrawRight = 2, Flag_DrawUp = 4, Flag_DrawForward = 8,
                         Mask_DrawAllAxes = Flag_DrawRight | Flag_DrawUp | Flag_DrawForward;

    std::optional<engine::Color> setColor;   // the colour of the samples, not of the line between them
    std::optional<float> setArrowLength, setPointSize;
    std::optional<bool> setDrawConnected, setDrawPointBoxes, setDrawRightAxis, setDrawUpAxis, setDrawForwardAxis;

    static DebugPlotStyle Resolve(const DebugPlotStyle& lowPriority, const DebugPlotStyle& highPriority);
    static int CalculateEntryStyle(bool box, bool right, bool up, bool forward);
    static int FlagIf(int flag, bool condition) { return condition ? flag : 0; }
    static bool CheckRequiredFlags(int flag, int match) { return (flag & match) == match; }
    int GetEntryStyle() const;
};

// One sample: a point, perhaps with axes, a ray or the mark of an event.
struct DebugEntry {
    float initTime = 0, expireAtElapsed = 0;
    engine::Vector3 point{0};
    std::optional<engine::Quaternion> axes{};
    std::optional<engine::Vector3> ray{};
    bool flagEvent = false, bConnected = true;
    std::optional<engine::Color> customColor{};   // the colour of the axes, which otherwise are red, green and blue
    bool bUseBaseColorForAxes = false;
    int forceFlags = 0;   // drawn in addition to the style

    void SetDuration(float duration) { expireAtElapsed = initTime + duration; }

    DebugEntry& CaptureVoid();   // the line leaves this sample out
    DebugEntry& CapturePoint(const engine::Vector3& place);
    DebugEntry& CaptureRay(const engine::Vector3& place, const engine::Vector3& delta);
    DebugEntry& CaptureTR(const engine::Vector3& place, const engine::Quaternion& orientation);
    DebugEntry& CaptureTransform(const engine::SceneObject* object);   // null: CaptureVoid

    DebugEntry& SetDrawOnlyAxes(bool right, bool up, bool forward);

    void DrawGizmos(const engine::Vector3& translation, float arrowLength, float pointSize, const engine::Color& color,
                    int styleFlags) const;

    // --- Called by nobody today

    DebugEntry& CaptureLine(const engine::Vector3& from, const engine::Vector3& to) {
        return CaptureRay(from, to - from);
    }
    DebugEntry& Translate(const engine::Vector3& delta) { return point += delta, *this; }
    DebugEntry& SetAxisColorOverride(const engine::Color& color) { return customColor = color, *this; }
    DebugEntry& SetAxisColorUseBaseColor(bool isUsed) { return bUseBaseColorForAxes = isUsed, *this; }
    DebugEntry& SetDrawForwardOnly() { return SetDrawOnlyAxes(false, false, true); }
};

// One line of a plot. It keeps one sample in each cooldown, either for a while or the last `numSamplesToKeep`.
class DebugRecorder {
public:
    explicit DebugRecorder(const engine::Color& lineColor = {1, 0, 1, 1}) : masterLineColor(lineColor) {}

    engine::Color masterLineColor;
    DebugPlotStyle localPlotStyle;
    std::optional<float> overrideCooldown, overrideDuration;
    std::optional<size_t> numSamplesToKeep;
    bool bVisible = true, flagEvent = false;

    DebugEntry& NextSample();   // the caller fills it
    void SubmitSample();        // keeps that sample, whatever the cooldown
    void TrySubmitSample();     // the same, if there is one
    void Update(float dt, float masterCooldown, float masterDuration);
    void DrawGizmos(const DebugPlotStyle& masterPlotStyle, const engine::Vector3& translation) const;
    void ClearPlot();
    const std::deque<DebugEntry>& Entries() const { return debugEntries; }   // the oldest first

private:
    std::deque<DebugEntry> debugEntries;
    std::optional<DebugEntry> currentSample;
    float elapsedTime = 0, cooldownRemaining = 0;
};

// Records where things were, in lines that have a number, and draws them into the game's world.
class DebugPlot {
public:
    DebugRecorder& GetRecorder(int plotId);   // made at the first call, in the next colour
    DebugEntry& GetPlotEntry(int plotId) { return GetRecorder(plotId).NextSample(); }
    void SetRecorderVisible(int plotId, bool isVisible) { GetRecorder(plotId).bVisible = isVisible; }
    void SetPerSamplePlot(int plotId, size_t samples) { GetRecorder(plotId).numSamplesToKeep = samples; }
    void SetGlobalTranslation(const engine::Vector3& translation) { useTranslation = translation; }

    // With the event flag, each line keeps its sample of the next step and marks it.
    void SetEventFlag(bool isEvent) { bEventFlag = isEvent; }
    void UpdateConfigs(float newCooldown, float newDuration) { cooldown = newCooldown, duration = newDuration; }
    void RunUpdate(float dt);
    void EasyUpdate(float dt, float setCooldown, float setDuration, bool bSetEventFlag);

    void UpdateGizmos(float arrowLength, float pointSize, bool drawsConnected);
    void DrawGizmos() const;
    void EasyDrawGizmos(float arrowLength, float pointSize, bool drawsConnected);

    void ClearPlot(int plotId);
    void ClearAllPlots();

    // --- Called by nobody today

    DebugPlotStyle& GetPlotStyle(int plotId) { return GetRecorder(plotId).localPlotStyle; }   // the caller fills it
    void OverridePlotConfig(int plotId, std::optional<float> setCooldown, std::optional<float> setDuration);

private:
    struct Line {
        int plotId;
        DebugRecorder recorder;
    };
    Line* Find(int plotId);

    std::deque<Line> lines;   // in the order in which they were made
    DebugPlotStyle masterPlotStyle;
    engine::Vector3 useTranslation{0};
    float cooldown = 1, duration = 1;
    bool bEventFlag = false;
};

}   // namespace game
