#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "core/DataAverager.h"
#include "ui/kit/GameOrientation.h"

namespace engine {
class CanvasRect;
class Graphic;
class Label;
}   // namespace engine

namespace game {

class BeyondOverlay;
class CameraHandlerTarget;

// The read-out over the solar garden: what the camera looks at, where it is and how fast, and a dot for each zoom tier.
class BeyondGardenHud final : public engine::Component {
public:
    // A distance from the Sun in the unit that suits it: "3.26 ly".
    static std::string DistanceText(double astronomicalUnits);

    void OnCreate() override;
    void OnFrame() override;

private:
    // A line that is written anew when one of its figures, or the language, has changed.
    struct Line {
        engine::Ref<engine::Label> label;
        std::optional<std::tuple<double, double, int>> written;
        bool Changes(double first, double second = 0);
    };

    void RefreshLoadedState();
    void OnOrientationChanged(GameOrientation orientation);
    void StandAboveCard();
    void StandBesideButtons();
    void UpdateTitle();
    void UpdateVelocity();
    void UpdateFigures();
    void FitWidth();
    void UpdateDots();

    engine::Ref<engine::SceneObject> panel, stats;
    engine::Ref<engine::CanvasRect> shade;
    engine::Ref<engine::Label> zoomTierName;
    Line distToSun, coords, velText, simulationSpeed;
    std::vector<engine::Ref<engine::Graphic>> dots;
    engine::Tween fading;

    engine::Ref<CameraHandlerTarget> cachedCHT;
    engine::Ref<BeyondOverlay> lastOverlay;
    DVector3 lastPos;
    Quill::Util::DoubleDataAverager velAve{30};
    double untilFigures = 0;
};

}   // namespace game
