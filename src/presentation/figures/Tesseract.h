#pragma once

#include "engine/render/Renderer.h"
#include "presentation/figures/UtilsGeom4D.h"

namespace game {

// A hypercube of glass faces and glowing edges that turns through the fourth dimension. The hypercube rests, spins up,
// runs and spins down.
class Tesseract final : public engine::FlatRenderer {
public:
    bool useOrthoProjection = false, enableLineRenderers = true, isInRealTime = false;
    float viewingAngle = 25, radius = 2;
    UtilsGeom4D::Angles rotation{}, speed{};   // the rotation in degrees, the speed in degrees a second

    void Reset();
    void StartSimRotation();
    void StopSimRotation();
    void Bump();   // gives a short extra spin, unless the hypercube is starting or stopping

    void OnCreate() override;
    void OnFrame() override;

private:
    void SyncState();   // moves corners, faces and edges to where `rotation` puts them
    void Build(std::vector<engine::Shape>& shapes) override;

    std::array<engine::LinePoint, UtilsGeom4D::CORNERS> corners;   // the corners as the player sees them
    std::shared_ptr<engine::Mesh> faces;
    float tessBump = 0;
    engine::Tween changing;
};

}   // namespace game
