#pragma once

#include "beyond/sky/rules/Ramps.h"
#include "engine/motion/Path.h"
#include "engine/scene/Component.h"

namespace game {

class SkyLine;
class SplineToLine;

// Colours a group of spline lines, and fades them in and out with the camera's distance.
class SplineLine_Controller final : public engine::Component {
public:
    Ramps::Band band;
    engine::Gradient refGradient;
    std::vector<engine::Ref<SplineToLine>> splines;

    void OnFrame() override;
};

// A line along a spline, with pulses of light: the streams in which galaxies flow.
class SplineToLine final : public engine::Component {
public:
    std::optional<engine::Path> spline;
    int resolution = 25;   // the number of points on the line
    float baseWidth = 2;
    engine::Curve lineWidth;         // a factor on baseWidth along the line; 1 if empty
    engine::Gradient vecLineColor;   // used if there is no controller
    engine::Ref<SplineLine_Controller> controller;

    float pulses = 3;           // the number of pulses on the whole line
    float scrollSpeed = 0.2f;   // pulses a second
    float scrollBump = 0;       // added to scrollSpeed, and fades by bumpFadeSpeed
    float bumpFadeSpeed = 1;

    SkyLine* Line() const { return line.Get(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Ref<SkyLine> line;
    float lineScroll = 0;
};

}   // namespace game
