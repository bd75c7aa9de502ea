#include "beyond/sky/lines/SplineToLine.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/lines/SkyLine.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

using namespace engine;

namespace game {

void SplineLine_Controller::OnFrame() {
    auto opacity = float(band.At(GameViewBeyondGarden::CameraRadius()));
    for (const Ref<SplineToLine>& spline : splines) {
        if (spline) spline->Line()->FadeTowards(opacity);
    }
}

void SplineToLine::OnCreate() {
    if (!spline) return LogWarning("{} holds no splines, and draws nothing", object().name);
    const Gradient& colors = controller ? controller->refGradient : vecLineColor;
    auto pointAt = [&](int index) {
        float along = float(index) / float(resolution - 1);
        return SkyLine::Point{spline->PointAtParameter(along), along, colors.At(along),
                              lineWidth.Keys().empty() ? 1 : lineWidth.At(along)};
    };
    line = object().AddChild("SplineLine").Add<SkyLine>();
    for (int i = 0; i + 1 < resolution; ++i) line->AddPiece(pointAt(i), pointAt(i + 1));
    line->Finish();
    line->SetLook(WHITE, baseWidth);
    lineScroll = float(engine::random().Value());
    controller ? controller->splines.push_back(this) : line->SetOpacity(1);
}

void SplineToLine::OnFrame() {
    if (!line || line->Opacity() <= 0) return;
    auto seconds = float(clocks().DeltaTime());
    scrollBump *= 1 - std::min(seconds * bumpFadeSpeed, 1.f);
    lineScroll = std::fmod(lineScroll + (scrollSpeed + scrollBump) * seconds, 1.f);
    line->SetDashes(pulses, lineScroll);
}

}   // namespace game
