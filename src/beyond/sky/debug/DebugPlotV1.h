#pragma once

#include "engine/scene/Component.h"

namespace game {

// Any code can add coloured points to plots by their names, and this component draws them all. It can play them back:
// then the points that were recorded near the playhead are the brightest.
class DebugPlotV1 final : public engine::Component {
public:
    struct Datum {
        engine::Vector3 position{0};
        engine::Color color;
        float startTime = 0, endTime = 0;   // seconds since the first point of all plots
    };
    struct PlotData {
        bool bEnabled = true, bDrawLines = true, bFrozen = false;
        bool bRejectRepeat = false;   // a repeated point extends the time of the last one
        size_t maxCount = 1000;       // beyond this number, the oldest point is dropped
        std::vector<Datum> data;      // the oldest first

        bool AddData(const Datum& point);
        void Clear() { data.clear(); }
    };

    static void Plot(const std::string& name, const engine::Vector3& position, const engine::Color& color);
    static PlotData* GetPlot(const std::string& name, bool bCreate);
    static void SetPlotVisible(const std::string& name, bool isVisible);
    static void SetPlotRejectsRepeats(const std::string& name, bool rejects);
    static void Editor_ClearPlots();
    static void Editor_ToggleAllFreezes();

    bool dontDestroyOnLoad = false;
    bool drawPlots = true, animatePlots = false, playAnimation = true;
    float animationDuration = 5;
    float forceU = 0;   // where the playhead stands; 0: it moves with the time
    float uMaxDiff = 0.1f, minAlpha = 0.25f, maxAlpha = 1;
    float tickSize = 100000;

    void OnCreate() override;   // the new component takes the place of an earlier one
    void OnFrame() override;
    void OnAfterFrame() override;

    // --- Called by nobody today

    static void PlotEvent(const std::string& name, const engine::Vector3& position, const engine::Color& color) {
        Plot(name, position, color);
    }

private:
    float Playhead() const;
    void Draw(const PlotData& plot, float playhead) const;

    float animationElapsed = 0;
};

}   // namespace game
