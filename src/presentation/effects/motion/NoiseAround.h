#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

// Noise from -1 to 1 that changes smoothly with either argument.
float Drift(float x, float y);
// A place that drifts about the origin, in x and y only, as `way` grows.
engine::Vector3 DriftInPlane(const engine::Vector4& noise, float way);

// Drifts around the place where the object was created, or wobbles around its rotation.
class NoiseAround final : public engine::Component {
public:
    float dist = 1;   // in units or degrees
    float speed = 1;
    bool bNoiseRotation = false;

    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Vector3 strPos{0, 0, 0}, startRotation{0, 0, 0};
    engine::Vector4 noise{0, 0, 0, 0};   // where this copy reads the noise; others read it elsewhere
    double startTime = 0;
};

}   // namespace game
